#pragma once
#include "engine/input/Actions.h"
#include "engine/input/Gestures.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/UiWorld.h"
#include "input/GameCameraManager.h"
#include "input/GameInputService.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

/// A map of 60 x 60 on a screen of 1920 x 1080 pixels, with mouse, keys and fingers.
struct InputWorld : UiWorld {
    using Phase = PointerEvent::Phase;
    using Button = PointerEvent::Button;

    Renderer renderer;
    Actions actions;
    Gestures gestures;
    FGDialogManager dialogs;
    Node& cameraNode = Node::Make("Main Camera");
    Camera& camera = cameraNode.Add<Camera>();
    GameInputService input;
    GameCameraManager view{IVec2(60), GameCameraManager::kMaxOrthographicSize, input};

    ~InputWorld() { world.loop.Quit(); }

    void Frame(float seconds = 0.02f) {
        ui.HandleInput();
        for (const InputEvent& event : queue.TakeAll()) {
            actions.Handle(event);
            if (const auto* pointer = std::get_if<PointerEvent>(&event)) gestures.Handle(*pointer);
        }
        gestures.ReportMovement();
        UiWorld::Frame(seconds);
        view.UpdateTransform();
    }
    void Wait(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.02f) Frame();
    }
    void Point(Phase phase, Vec2 pixel, int finger = 0, Button button = Button::Left) {
        queue.Push(PointerEvent{phase, finger, pixel, button});
        Frame();
    }
    void Drag(Vec2 from, Vec2 to, Button button = Button::Left) {
        Point(Phase::Down, from, 0, button);
        Point(Phase::Move, glm::mix(from, to, 0.7f), 0, button);
        Point(Phase::Move, to, 0, button);
        Point(Phase::Up, to, 0, button);
    }
    void TapAt(Vec2 pixel) {
        Point(Phase::Down, pixel);
        Point(Phase::Up, pixel);
    }
    void Wheel(float notches) {
        queue.Push(WheelEvent{{960, 540}, notches});
        Frame();
    }
    Vec2 PixelOf(Vec3 point) const { return Vec2(camera.ToScreen(point)); }
};

}  // namespace fg
