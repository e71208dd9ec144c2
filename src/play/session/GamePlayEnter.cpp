#include "play/session/GamePlayEnter.h"

#include "core/LocalizedErrors.h"
#include "core/scene/SceneStartError.h"
#include "engine/frame/Clock.h"
#include "engine/net/NetSession.h"
#include "engine/objects/Templates.h"
#include "engine/ui/text/Texts.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "play/session/ServerPlayerRegistry.h"
#include "services/AccountStore.h"

namespace fg {
namespace {

/// The request comes first: who may not play learns nothing of the game.
void Join(NetSession& session) {
    session.SendToServer(NetMsg_GamePlay_ClientRequest_JoinGame{AccountStore::Get().AccountId()});
    session.SetReady();
}

}  // namespace

Routine<> GamePlayEnter::AsHost(NetSession& session) {
    constexpr float kLongestWait = 5;  // real seconds; it takes a frame
    session.Spawn(*Instantiate("NetSync_GamePlay_GlobalData"));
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
    while (!Mono_GamePlay_GlobalData::Current()) {
        if (!session.IsConnected()) throw SceneStartError(Texts::Get().Find("Manual/Error/ServerGone"));
        co_await NextFrame();
    }
    co_await NextFrame();
}

}  // namespace fg
