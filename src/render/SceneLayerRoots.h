#pragma once
#include "core/Common.h"
#include "engine/objects/Node.h"

namespace fg {

/// Under which root of the scene things are created, so that its tree stays readable. The play scene and the editor
/// create it first.
struct SceneLayerRoots {
    Ref<Node> env = &Node::Make("Env");  ///< terrain and its solid ground
    Ref<Node> oso = &Node::Make("OSO");  ///< all that is built, walks or flies
    Ref<Node> sui = &Node::Make("SUI");  ///< footprints, cursors and previews on the ground
    Ref<Node> fx = &Node::Make("FX");
};

}  // namespace fg
