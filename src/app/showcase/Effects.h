#pragma once
#include <string>

#include "core/Common.h"
#include "engine/base/Math.h"

namespace engine {
class Node;
}

namespace fg {

/// Puts a template at a place in the world for a few seconds; null when there is none.
Node* ShowEffect(const std::string& templateName, Vec3 place, float seconds = 4);

}  // namespace fg
