#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"

namespace engine {
class Camera;
class Picture;
}  // namespace engine

namespace fg {

/// The picture shows from now on what the camera sees; where nothing can be drawn, it stays as it is.
void ShowLive(Camera& camera, Picture& picture, IVec2 pixels);

}  // namespace fg
