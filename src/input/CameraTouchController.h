#pragma once
#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace fg {

class GameCameraManager;
class GameInputService;

/// Two fingers move, turn and zoom the view at once, and keep the ground between them.
class CameraTouchController final : public Trackable {
  public:
    CameraTouchController(GameCameraManager& view, GameInputService& input);
};

}  // namespace fg
