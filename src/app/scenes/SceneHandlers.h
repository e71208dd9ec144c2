#pragma once
#include <memory>

#include "core/scene/ISceneHandler.h"

namespace fg {

/// Null for a scene that can't be entered.
std::unique_ptr<ISceneHandler> MakeSceneHandler(SceneId scene);

}  // namespace fg
