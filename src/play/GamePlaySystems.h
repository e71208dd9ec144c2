#pragma once
#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace fg {

/// The rules and services of a running game. They are managers of its scene: GameFacade finds them and ends them in
/// the opposite order, SceneTicks has the order of what they do every frame.
struct GamePlaySystems {
    /// Makes them when the map's objects stand, on all peers. Those that join later keep this order: shots, talks,
    /// winning and losing, time and wave alerts, floating icons, rewards, building levels, fog of war, economy (defence
    /// maps), repairs (defence maps), hero targets, effects for all, hidden units (host), search for tiles (host),
    /// rebuilding, upgrades, statistics, the fog's picture.
    static Routine<> StartSystems();
};

}  // namespace fg
