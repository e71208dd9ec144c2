#pragma once
#include "core/Common.h"
#include "engine/files/AssetNames.h"
#include "engine/files/Assets.h"
#include "engine/frame/Delays.h"
#include "engine/frame/MainThread.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UiWorld.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

/// A screen with the game's templates, on which dialogs open, and fingers to use them with.
struct DialogWorld : UiWorld {
    MainThread mainThread;
    Delays delays;
    Tweens tweens;
    FGDialogManager dialogs;

    DialogWorld() {
        world.templates.AddSource([names = AssetNames("templates", "*.txt")](const std::string& name) {
            const std::string* path = names.Find(name);
            return path ? Assets::Read(*path) : std::nullopt;
        });
    }
    ~DialogWorld() { world.loop.Quit(); }

    void Frame(float seconds = 0.02f) {
        mainThread.RunPosted();
        UiWorld::Frame(seconds);
        delays.Update();
        tweens.Update();
    }
    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.02f) Frame();
    }

    /// Presses what a finger would hit in the middle of the node.
    void TapNode(const std::string& path) {
        Node* node = scenes.Find(path);
        ASSERT_TRUE(node) << path;
        Rect rect = node->Get<UiRect>()->ScreenRect();
        Tap({rect.x + rect.width / 2, rect.y + rect.height / 2});
        Run(0.16f);
    }
    bool IsShown(const std::string& path) {
        Node* node = scenes.Find(path);
        return node && node->IsActive();
    }

    Scenes& scenes = world.scenes;
};

}  // namespace fg
