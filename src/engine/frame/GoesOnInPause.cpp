/*
 * Gives a node real time when GetAbove finds a GoesOnInPause for it, game time otherwise.
 */
#include "engine/frame/GoesOnInPause.h"

#include "engine/objects/ComponentType.h"

namespace engine {

REGISTER_COMPONENT(GoesOnInPause);

TimeKind TimeOf(const Node& node) {
    return node.GetAbove<GoesOnInPause>() ? TimeKind::Real : TimeKind::Game;
}

}  // namespace engine
