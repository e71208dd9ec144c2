#include "play/session/GamePlayEnter.h"

#include "core/LocalizedErrors.h"
#include "engine/frame/Clock.h"
#include "engine/net/NetSession.h"
#include "engine/objects/Templates.h"
#include "lobby/LanJoinCheck.h"
#include "net/HostWait.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "play/session/ServerPlayerRegistry.h"
#include "services/AccountStore.h"
#include "ui/scene/SceneStartError.h"
#include "world/influence/GamePlayers.h"

namespace fg {
namespace {

/// The request comes first, so that someone who may not play learns nothing of the game.
void Join(NetSession& session) {
    session.SendToServer(NetMsg_GamePlay_ClientRequest_JoinGame{AccountStore::Get().PlayerId()});
    session.SetReady();
}

/// Disconnects guests who were let into the room but aren't among the players: they learn nothing of the game.
void SendOthersAway(NetSession& session) {
    const auto& players = GamePlayers::Current()->all;
    for (const auto& connection : session.Connections()) {
        const bool isPlayer = !LanJoinCheck::Exists() || players.Has(LanJoinCheck::Get().PlayerOf(*connection));
        if (!isPlayer) session.Disconnect(*connection);
    }
}

}  // namespace

Routine<> GamePlayEnter::AsHost(NetSession& session) {
    constexpr float kLongestWait = 5;  // real seconds; it takes a frame
    session.Spawn(*Instantiate("NetSync_GamePlay_GlobalData"));
    SendOthersAway(session);
    Join(session);
    const NetConnection& self = *session.Connections().front();
    const double end = Clock::Get().RealNow() + kLongestWait;
    while (!self.IsReady() || !self.Player()) {
        if (Clock::Get().RealNow() > end) throw SceneStartError(LocalizedErrors::System("Error_79919"));
        co_await NextFrame();
    }
}

Routine<> GamePlayEnter::AsGuest(NetSession& session) {
    Join(session);
    for (HostWait wait(session); !Mono_GamePlay_GlobalData::Current(); wait.Check()) co_await NextFrame();
    co_await NextFrame();
}

}  // namespace fg
