#pragma once
#include "ui/scene/ISceneHandler.h"

namespace fg {

/// A game on a map. Its host is in this process, for players who play alone too.
class GamePlaySceneHandler final : public ISceneHandler {
  public:
    Routine<> InitScene(SceneEnterArgs args) override;
};

}  // namespace fg
