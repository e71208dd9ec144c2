#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/Common.h"
#include "core/events/FGNotifyFlags.h"
#include "data/schema/PlayerVo.h"
#include "engine/base/Service.h"

namespace fg {

struct MapProjectRecord;

enum class SceneId {
    NONE,
    WELCOME,
    EGM_WORKSPACE,
    EGM_EDIT,
    LAN_GAME_LOBBY,
    LAN_GAME_ROOM,
    RUNTIME,  ///< where the game is played
    LOADING_ERROR,
    SINGLE_GAME_MAP
};

/// How the player came to the game that runs, and so where leaving it leads.
enum class EnterMode {
    NONE,
    EGM_MAP_TEST,
    LAN_GAME,
    OFFICIAL_MAP_DEFENCE,
    OFFICIAL_MAP_TD,
    SELF_MOD_CHALLENGE  ///< from the workspace
};

/// What a scene is told when it begins. Most of it matters to the play scene and the editor alone.
struct SceneEnterArgs {
    std::shared_ptr<const MapProjectRecord> mapProject;
    std::string savePath;  ///< the save to go on with; empty for the latest one of the map
    EnterMode mode = EnterMode::NONE;
    bool isFreshStart = false;  ///< begins anew whatever was saved
    bool recordsProgress = false;
    std::string previewImage;  ///< the map's picture as a JPEG, which guests don't have in their own files
    std::string authorName;    ///< the map's
    std::vector<PlayerVo> players;
    std::string errorText;  ///< why the player comes here against their will: for the loading-error scene and the lobby
    bool isCutOff = false;  ///< for the lobby: from a game to which the player may come back
};

/// Where the program is among its scenes.
struct SceneFlowState : Service<SceneFlowState> {
    SceneId scene = SceneId::NONE;  ///< none from the beginning of a switch until the new scene is loaded
    SceneEnterArgs enterArgs;
    FGNotifyFlags notifyFlags;
    bool isSwitching = false;  ///< the old scene is on its way out
    bool isSceneReady = false;

    /// What the player does here can be saved and loaded: not as a guest, nor when a map is only tried out.
    bool IsRuntimeOrEditActive() const;
};

}  // namespace fg
