#pragma once
#include "core/BackendSettings.h"
#include "core/GameSoundManager.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/input/Actions.h"
#include "lobby/LanAdvertiser.h"
#include "lobby/LanJoinCheck.h"
#include "script/blocks/BlockEditor.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "services/LogReportRecord.h"
#include "services/SettingsStore.h"
#include "services/SingleGameProgress.h"
#include "services/backend/RankScoreCache.h"
#include "services/backend/RemoteFlagGate.h"
#include "services/backend/RemoteImageCache.h"
#include "services/backend/RemoteTableCache.h"
#include "services/backend/UserModCache.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/scene/SceneStateQuery.h"
#include "ui/scene/SceneSwitcher.h"

namespace fg {

/// Owns the game's services, which live as long as the program: `FGDialogManager::Get()` and so on. The engine must
/// exist already.
class Game {
  public:
    Game();
    ~Game();

  private:
    LastError lastError_;
    ActorConfigTable tables_;
    SceneFlowState flow_;
    GameSoundManager sound_;
    FGDialogManager dialogs_;
    ActionMaps keys_;
    AccountStore account_;
    SettingsStore settings_;
    SingleGameProgress progress_;
    ChannelManager channel_;
    BackendSettings backend_;
    RemoteFlagGate remoteFlags_;
    RemoteTableCache remoteMaps_;
    RemoteImageCache remotePictures_;
    RankScoreCache ranks_;
    UserModCache ownMaps_;
    SaveCoordinator saves_;
    SceneStateQuery sceneStates_;
    LanJoinCheck joinCheck_;
    LanAdvertiser advertiser_;
    SceneSwitcher scenes_;
    BlockEditor blocks_;
};

}  // namespace fg
