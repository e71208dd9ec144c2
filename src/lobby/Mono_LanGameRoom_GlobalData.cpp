#include "lobby/Mono_LanGameRoom_GlobalData.h"

#include "core/scene/GameFacade.h"
#include "engine/objects/ComponentType.h"
#include "lobby/ClientGameStartFlow.h"
#include "lobby/LanRoomPlayerList.h"
#include "lobby/SceneLauncher.h"

namespace fg {

void Mono_LanGameRoom_GlobalData::OnStartClient() {
    if (auto* list = GameFacade::Find<LanRoomPlayerList>()) list->SetRoom(*this);
}

void Mono_LanGameRoom_GlobalData::StartGame() {
    doStart_();
    SceneLauncher::StartLanGameFromRoom();
}

void Mono_LanGameRoom_GlobalData::RPC_DoStart() {
    if (!IsServer()) ClientGameStartFlow::Begin();
}

REGISTER_COMPONENT(Mono_LanGameRoom_GlobalData);

}  // namespace fg
