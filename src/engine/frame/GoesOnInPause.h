#pragma once
#include "engine/frame/Clock.h"
#include "engine/objects/Component.h"

namespace engine {

class Node;

/// Stands on a node below which all goes on in a pause: previews in windows that the game waits for.
class GoesOnInPause final : public Component {};

/// The time in which a node lives. Whatever moves there asks when it is enabled, not in every frame.
TimeKind TimeOf(const Node& node);

}  // namespace engine
