#pragma once
#include "input/DragDropDispatcher.h"

namespace fg {

class GameCameraManager;
class GameInputService;

/// A drag that nobody else wants takes the ground along.
class CameraDragDropController final : public Trackable, public IDragDropHandler {
  public:
    CameraDragDropController(GameCameraManager& view, GameInputService& input);

    int DragDropPRI() const override { return -1; }
    bool IsCanResponseDragDrop(const PointerRayData&) const override { return true; }
    void OnDragDropStart(const PointerRayData& drag) override;
    void OnDragDropMove(const PointerRayData& drag) override;
    void OnDragDropEnd(const PointerRayData&) override {}

  private:
    GameCameraManager& view_;
    Vec3 focus_{0};  ///< when the drag began
};

}  // namespace fg
