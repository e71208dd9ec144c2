#pragma once
#include "ui/scene/ISceneHandler.h"

namespace fg {

/// Where players find the maps that they build.
class WorkspaceSceneHandler final : public ISceneHandler {
  public:
    Routine<> InitScene(SceneEnterArgs args) override;
};

}  // namespace fg
