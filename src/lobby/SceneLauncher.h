#pragma once
#include <memory>
#include <string>

#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {

struct MapProjectRecord;

/// From the choice of a map into a game on it. `savePath` is a game to go on with; empty to begin anew.
class SceneLauncher {
  public:
    using Map = std::shared_ptr<const MapProjectRecord>;

    /// Leaving it leads back to where this was called.
    static void StartSinglePlay(Map map, const std::string& savePath = {});

    /// Opens a game for others on the local network: leads into the room where they gather, or at once into the game
    /// that was saved. When that fails, the player is told and `onFail` is called. Leaving it leads to where the mode
    /// says.
    static void StartLanHost(Map map, const std::string& savePath = {}, Callback<> onFail = {},
                             EnterMode mode = EnterMode::LAN_GAME);
    /// The room of a game that is hosted already, with another map or a new version of it.
    static void OpenRoom(Map map, EnterMode mode = SceneFlowState::Get().enterArgs.mode);
    /// As the host of the room, with all who are in it.
    static void StartLanGameFromRoom();
};

}  // namespace fg
