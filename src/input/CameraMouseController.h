#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"

namespace fg {

class GameCameraManager;
class GameInputService;

/// The middle button drags the ground, the right one turns the view, the wheel comes nearer.
class CameraMouseController final : public Trackable {
  public:
    CameraMouseController(GameCameraManager& view, GameInputService& input);

  private:
    // Where the drag began
    Vec3 focus_{0};
    Vec2 pixel_{0};
};

}  // namespace fg
