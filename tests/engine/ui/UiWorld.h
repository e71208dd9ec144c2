/*
 * Gives interface tests a world, a headless window, an input queue and a Ui, and steps them by
 * hand. The constructor loads the interface templates, Show builds a tree from text, and the touch
 * and key helpers each push an event and run a frame. When a helper returns, its event has
 * therefore been through a frame.
 */
#pragma once
#include "engine/files/Assets.h"
#include "engine/graphics/Window.h"
#include "engine/input/InputEvents.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Theme.h"
#include "engine/ui/Ui.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "support/World.h"

namespace engine {

/// An interface on a headless screen of 1920 × 1080, where a pixel is a unit, and fingers to touch it with.
struct UiWorld {
    World world;
    Window window{{"", {1920, 1080}, true}};
    InputQueue queue;
    Theme theme;
    Texts texts{"en"};
    Ui ui;

    UiWorld() {
        ui.SetScreen({1920, 1080});
        // The key is the path without its folder and ending: "templates/ui/Button.txt" becomes
        // "ui/Button", the name that Instantiate is given.
        for (const std::string& path : Assets::List("templates/ui", "*.txt")) {
            std::string name = path.substr(strlen("templates/"));
            world.texts[name.substr(0, name.size() - strlen(".txt"))] = *Assets::Read(path);
        }
    }
    ~UiWorld() { world.loop.Quit(); }

    /// The tree that this template text describes, on a canvas of its own.
    Node& Show(const std::string& text, int order = 0) {
        // The count grows with each text added, so successive calls get different names.
        std::string name = "shown" + std::to_string(world.texts.size());
        world.texts[name] = text;
        Node& canvas = Node::Make("Canvas");
        canvas.Add<Canvas>().SetOrder(order);
        Node* node = Instantiate(name, &canvas);
        // A text that yields no node still gives the caller a valid reference, to the empty
        // canvas.
        return node ? *node : canvas;
    }
    // The path must exist and its node must have a UiRect, as neither is checked.
    static UiRect& RectOf(Node& node, const std::string& path = "") { return *node.Find(path)->Get<UiRect>(); }

    void Frame(float seconds = 0.02f) {
        // Input comes first, so that the world's step and the layout after it already see what the
        // touch changed.
        ui.HandleInput();
        world.Frame(seconds);
        ui.Update();
    }
    void Point(PointerEvent::Phase phase, Vec2 at, int finger = 0) {
        PointerEvent event;
        event.phase = phase;
        event.position = at;
        event.finger = finger;
        queue.Push(event);
        Frame();
    }
    void Down(Vec2 at) { Point(PointerEvent::Phase::Down, at); }
    void Move(Vec2 at) { Point(PointerEvent::Phase::Move, at); }
    void Up(Vec2 at) { Point(PointerEvent::Phase::Up, at); }
    void Tap(Vec2 at) {
        // Press and release fall into two separate frames.
        Down(at);
        Up(at);
    }
    void Key(const std::string& key, bool hasControl = false, bool hasShift = false) {
        queue.Push(KeyEvent{key, true, false, hasControl, hasShift});
        Frame();
    }
    void Type(const std::string& text) {
        queue.Push(TextEvent{text, false});
        Frame();
    }
};

}  // namespace engine
