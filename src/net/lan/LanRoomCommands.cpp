#include "net/lan/LanRoomCommands.h"

#include <nlohmann/json.hpp>

#include "core/scene/GameFacade.h"
#include "engine/drive/Drive.h"
#include "net/lan/LanRoomPlayerList.h"
#include "net/lan/Mono_LanGameRoom_Player.h"

namespace fg {
namespace {

void TellPlayers(nlohmann::json& state) {
    const auto* room = GameFacade::Find<LanRoomPlayerList>();
    if (!room) return;
    auto& players = state["room"] = nlohmann::json::array();
    for (const Mono_LanGameRoom_Player* player : room->Players()) {
        players.push_back({{"name", player->NickName()},
                           {"faction", player->ChoiceInfluence()},
                           {"hero", player->HeroMetaID()},
                           {"towers", player->SyncChoiceTowerList().size()},
                           {"ready", player->IsReadyForStartGame()},
                           {"mine", player->IsMine()}});
    }
}

Routine<> Choose(Drive::Words words) {
    const auto* room = GameFacade::Find<LanRoomPlayerList>();
    Mono_LanGameRoom_Player* player = room ? room->LocalPlayer() : nullptr;
    if (!player) throw DriveError("nobody is in a room");
    if (words == Drive::Words{"ready"}) {
        player->Switch_IsReady();
    } else if (words == Drive::Words{"start"}) {
        player->CallToStart();
    } else if (words.size() == 2 && words[0] == "side") {
        player->Switch_Influence(words[1]);
    } else {
        throw DriveError("one can: room side FACTION, room ready, room start");
    }
    co_return;
}

}  // namespace

void AddLanRoomCommands() {
    Drive::Get().AddState(TellPlayers);
    Drive::Get().AddCommand("room side FACTION | ready | start", Choose);
}

}  // namespace fg
