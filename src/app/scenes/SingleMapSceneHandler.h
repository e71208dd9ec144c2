#pragma once
#include "app/flow/ISceneHandler.h"

namespace fg {

/// Where players choose one of the game's own maps.
class SingleMapSceneHandler final : public ISceneHandler {
  public:
    Routine<> InitScene(SceneEnterArgs args) override;
};

}  // namespace fg
