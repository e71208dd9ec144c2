#include "play/deeds/NetMsg_ClientRequest_WaveAlert_EarlyFinish.h"

#include "play/deeds/Deed.h"
#include "play/session/ComingWaves.h"

namespace fg {

REGISTER_DEED(NetMsg_ClientRequest_WaveAlert_EarlyFinish);

const char* NetMsg_ClientRequest_WaveAlert_EarlyFinish::Refusal(const PlayerVo& who) const {
    const auto* waves = ComingWaves::Current();
    const WaveAlertInfo* alert = waves ? waves->all.Find(uid) : nullptr;
    const bool isPossible =
        alert && alert->canEarlyFinish && !alert->isEarlyFinished && alert->shiLi == who.influenceID;
    return isPossible ? nullptr : "Deed/WaveCannotBeCalled";
}

void NetMsg_ClientRequest_WaveAlert_EarlyFinish::Do(const PlayerVo&) const {
    auto& alerts = ComingWaves::Current()->all;
    WaveAlertInfo alert = *alerts.Find(uid);
    alert.isEarlyFinished = true;
    alerts.Set(uid, std::move(alert));
}

}  // namespace fg
