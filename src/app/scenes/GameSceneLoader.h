#pragma once
#include <string>

#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace fg {

/// Builds what every scene with a map consists of, for games and for the editor. Each part can be found through
/// GameFacade once it stands. Those that join later keep this order: terrain, factions, object properties, scripts,
/// economy, scene objects, input, camera, building, game time, bars.
class GameSceneLoader {
  public:
    /// The map with which the scene was entered, from its save. Throws SceneStartError with the code when it can't be
    /// had.
    static Routine<> Load(std::string errorCode);
    /// When all that is ticked stands: from now on SceneTicks runs every frame.
    static void BeginUpdates();
};

}  // namespace fg
