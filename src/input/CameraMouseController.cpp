/*
 * Binds the mouse actions to the view. Dragging gives the view the whole way from the stored
 * starting pixel and focus, whereas turning and zooming add each report to the present value.
 */
#include "input/CameraMouseController.h"

#include "input/GameCameraManager.h"
#include "input/GameInputService.h"

namespace fg {

CameraMouseController::CameraMouseController(GameCameraManager& view, GameInputService& input) {
    InputAction& move = input.Action("PC_MiddleButton_Move");
    move.onStarted.Add(this, [this, &view](Vec2 pixel) {
        focus_ = view.FocusPosition();
        pixel_ = pixel;
    });
    move.onPerformed.Add(this, [this, &view](Vec2 pixel) { view.Drag(focus_, pixel - pixel_); });
    input.Action("RotateCamera").onPerformed.Add(this, [&view](Vec2 pixels) {
        constexpr float kDegreesPerPixel = 1;
        view.SetYaw(view.GetYaw() + pixels.x * kDegreesPerPixel);
    });
    input.Action("Zoom").onPerformed.Add(this, [&view](Vec2 wheel) {
        // A wheel value of 0 must not get through: setting even the same size ends a flight.
        if (wheel.x != 0) view.SetOrthographicSize(view.GetOrthographicSize() + GameInputService::ZoomOf(wheel.x));
    });
}

}  // namespace fg
