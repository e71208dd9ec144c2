#pragma once
#include "ui/scene/ISceneHandler.h"

namespace fg {

/// Where the players of a game with friends gather and choose their sides before it begins.
class LanRoomSceneHandler final : public ISceneHandler {
  public:
    Routine<> InitScene(SceneEnterArgs args) override;
};

}  // namespace fg
