#pragma once
#include "ui/scene/ISceneHandler.h"

namespace fg {

/// Where every failed switch ends: it says why, and leads back to the menu.
class LoadingErrorSceneHandler final : public ISceneHandler {
  public:
    Routine<> InitScene(SceneEnterArgs args) override;
};

}  // namespace fg
