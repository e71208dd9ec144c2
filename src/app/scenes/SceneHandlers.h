#pragma once
#include <memory>

#include "ui/scene/ISceneHandler.h"

namespace fg {

/// Null for a scene that can't be entered.
std::unique_ptr<ISceneHandler> MakeSceneHandler(SceneId scene);

}  // namespace fg
