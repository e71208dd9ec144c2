/*
 * Moves the view by the whole way since the drag began, measured from the focus at that moment, so
 * that rounding doesn't add up from move to move.
 */
#include "input/CameraDragDropController.h"

#include "input/GameCameraManager.h"
#include "input/GameInputService.h"

namespace fg {

CameraDragDropController::CameraDragDropController(GameCameraManager& view, GameInputService& input) : view_(view) {
    input.dragDrop.AddHandler(*this);
}

void CameraDragDropController::OnDragDropStart(const PointerRayData&) {
    focus_ = view_.FocusPosition();
}

void CameraDragDropController::OnDragDropMove(const PointerRayData& drag) {
    view_.Drag(focus_, drag.currentScreenPos - drag.startScreenPos);
}

}  // namespace fg
