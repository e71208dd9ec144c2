#include "app/scenes/LanRoomSceneHandler.h"

#include "core/GameSoundManager.h"
#include "core/LocalizedErrors.h"
#include "core/scene/GameFacade.h"
#include "engine/net/Net.h"
#include "engine/objects/Templates.h"
#include "lobby/JoinGameServerHandler.h"
#include "lobby/LanRoomEnter.h"
#include "lobby/LanRoomPlayerList.h"
#include "net/RoomDisconnectWatcher.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/RuntimeSaveLoader.h"
#include "ui/scene/SceneStartError.h"
#include "world/influence/InfluenceManager.h"

namespace fg {

Routine<> LanRoomSceneHandler::InitScene(SceneEnterArgs args) {
    Net& net = Net::Get();
    const bool isHost = net.IsServer();
    if (isHost) net.SetAllNotReady();
    if (!args.mapProject || !RuntimeSaveLoader::PrepareRuntimeFolder()) {
        throw SceneStartError(LocalizedErrors::System("Error_57019"));
    }

    co_await InfluenceManager::Load();
    if (isHost) GameFacade::Create<JoinGameServerHandler>();
    GameFacade::Create<LanRoomPlayerList>();
    GameFacade::Create<RoomDisconnectWatcher>();
    if (isHost) {
        co_await LanRoomEnter::AsHost();
    } else {
        co_await LanRoomEnter::AsGuest();
    }

    GameSoundManager::Get().SetMusicState(SoundSceneState::OUT_GAME);
    Instantiate("lan/Room");
}

}  // namespace fg
