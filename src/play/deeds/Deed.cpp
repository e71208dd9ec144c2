#include "play/deeds/Deed.h"

#include "play/session/Mono_GamePlay_GlobalData.h"

namespace fg {

Deeds::Deeds(NetSession& session, WhoIs whoIs) : session_(session), whoIs_(std::move(whoIs)) {
    for (Kind kind : Kinds()) kind(*this);
    session_.HandleOnClient<DeedRefused>(this, &Deeds::OnRefused);
}

const PlayerVo& Deeds::Self() {
    static const PlayerVo kNobody;
    const auto* game = Mono_GamePlay_GlobalData::Current();
    return game ? game->Quick_SelfPlayerVo() : kNobody;
}

std::vector<Deeds::Kind>& Deeds::Kinds() {
    static std::vector<Kind> kinds;
    return kinds;
}

}  // namespace fg
