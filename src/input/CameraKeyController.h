#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"

namespace fg {

class GameCameraManager;
class GameInputService;

/// Keys that are held move, turn and zoom the view, with a soft start and end. They rest while a dialog is open.
class CameraKeyController final {
  public:
    CameraKeyController(GameCameraManager& view, const GameInputService& input) : view_(view), input_(input) {}
    void Tick(float seconds);

  private:
    /// How fast the view goes to its right, forward, turns and comes nearer, from -1 to 1.
    Vec4 WantedSpeed() const;

    GameCameraManager& view_;
    const GameInputService& input_;
    Vec4 speed_{0};
};

}  // namespace fg
