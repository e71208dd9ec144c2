#include "input/CameraDragDropController.h"

#include "input/GameCameraManager.h"
#include "input/GameInputService.h"

namespace fg {

CameraDragDropController::CameraDragDropController(GameCameraManager& view, GameInputService& input) : view_(view) {
    input.dragDrop.AddHandler(*this);
}

void CameraDragDropController::OnDragDropStart(const PointerRayData& drag) {
    view_.HoldGround(drag.startScreenPos);
}

void CameraDragDropController::OnDragDropMove(const PointerRayData& drag) {
    view_.DragHeldGround(drag.currentScreenPos);
}

}  // namespace fg
