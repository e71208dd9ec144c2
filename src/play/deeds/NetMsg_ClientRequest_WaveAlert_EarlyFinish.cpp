#include "play/deeds/NetMsg_ClientRequest_WaveAlert_EarlyFinish.h"

#include "play/deeds/Deed.h"
#include "play/session/Mono_GamePlay_GlobalData.h"

namespace fg {

REGISTER_DEED(NetMsg_ClientRequest_WaveAlert_EarlyFinish);

const char* NetMsg_ClientRequest_WaveAlert_EarlyFinish::Refusal(const PlayerVo& who) const {
    const auto* game = Mono_GamePlay_GlobalData::Current();
    const WaveAlertInfo* alert = game ? game->syncDic_WaveAlertInfo().Find(uid) : nullptr;
    const bool isPossible =
        alert && alert->canEarlyFinish && !alert->isEarlyFinished && alert->shiLi == who.influenceID;
    return isPossible ? nullptr : "Deed/WaveCannotBeCalled";
}

void NetMsg_ClientRequest_WaveAlert_EarlyFinish::Do(const PlayerVo&) const {
    auto& alerts = Mono_GamePlay_GlobalData::Current()->syncDic_WaveAlertInfo();
    WaveAlertInfo alert = *alerts.Find(uid);
    alert.isEarlyFinished = true;
    alerts.Set(uid, std::move(alert));
}

}  // namespace fg
