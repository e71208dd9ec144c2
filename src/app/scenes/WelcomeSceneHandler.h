#pragma once
#include "ui/scene/ISceneHandler.h"

namespace fg {

/// The main menu.
class WelcomeSceneHandler final : public ISceneHandler {
  public:
    Routine<> InitScene(SceneEnterArgs args) override;
};

}  // namespace fg
