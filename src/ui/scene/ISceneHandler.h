#pragma once
#include "engine/frame/Routine.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {

/// Brings one kind of scene to life. A new one is made for every switch.
class ISceneHandler {
  public:
    virtual ~ISceneHandler() = default;
    /// Begins when the scene's objects stand; the tick centre rests until it is over. Whatever it throws ends the
    /// switch; the player reads the text of a SceneStartError.
    virtual Routine<> InitScene(SceneEnterArgs args) = 0;
};

}  // namespace fg
