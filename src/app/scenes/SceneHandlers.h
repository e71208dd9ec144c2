#pragma once
#include <memory>

#include "app/flow/ISceneHandler.h"

namespace fg {

/// Null for a scene that can't be entered.
std::unique_ptr<ISceneHandler> MakeSceneHandler(SceneId scene);

}  // namespace fg
