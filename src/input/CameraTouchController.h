#pragma once
#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace fg {

class GameCameraManager;
class GameInputService;

/// Two fingers turn and zoom the view, both at once.
class CameraTouchController final : public Trackable {
  public:
    CameraTouchController(GameCameraManager& view, GameInputService& input);
};

}  // namespace fg
