#pragma once
#include "ui/scene/ISceneHandler.h"

namespace fg {

/// The campaign: a board on which the player travels from level to level.
class SingleMapSceneHandler final : public ISceneHandler {
  public:
    Routine<> InitScene(SceneEnterArgs args) override;
};

}  // namespace fg
