#pragma once
#include "ui/scene/ISceneHandler.h"

namespace fg {

/// Where players find the games of others.
class LanLobbySceneHandler final : public ISceneHandler {
  public:
    Routine<> InitScene(SceneEnterArgs args) override;
};

}  // namespace fg
