#include "play/deeds/NetMsg_ClientRequest_Rebuild.h"

#include "play/deeds/Deed.h"
#include "play/rules/RebuildSystem.h"

namespace fg {

REGISTER_DEED(NetMsg_ClientRequest_Rebuild);

const char* NetMsg_ClientRequest_Rebuild::Refusal(const PlayerVo& who) const {
    return GameFacade::Find<RebuildSystem>()->Refusal(who.influenceID);
}

void NetMsg_ClientRequest_Rebuild::Do(const PlayerVo& who) const {
    GameFacade::Find<RebuildSystem>()->RebuildAll(who.influenceID);
}

}  // namespace fg
