#pragma once
#include "ui/scene/ISceneHandler.h"

namespace fg {

/// Where a map is built.
class WorldEditorSceneHandler final : public ISceneHandler {
  public:
    Routine<> InitScene(SceneEnterArgs args) override;
};

}  // namespace fg
