#include "play/deeds/NetMsg_ClientRequest_Rebuild.h"

#include "play/deeds/Deed.h"
#include "play/economy/EconomyCostChecker.h"
#include "play/rules/RebuildSystem.h"

namespace fg {

REGISTER_DEED(NetMsg_ClientRequest_Rebuild);

const char* NetMsg_ClientRequest_Rebuild::Refusal(const PlayerVo& who) const {
    const char* reason = "Deed/NothingToRebuild";
    const auto& ruins = *GameFacade::Find<RebuildSystem>();
    if (tile != kAll) return ruins.WallAt(who.influenceID, tile) ? nullptr : reason;
    for (IVec2 ruin : ruins.Tiles(who.influenceID)) {
        reason = GameFacade::Find<Deeds>()->RefusalFor(who, NetMsg_ClientRequest_Rebuild{ruin});
        if (!reason) return nullptr;
    }
    return reason;
}

ResourceAmounts NetMsg_ClientRequest_Rebuild::Price(const PlayerVo& who) const {
    const std::string* wall = GameFacade::Find<RebuildSystem>()->WallAt(who.influenceID, tile);
    return wall ? GameFacade::Find<EconomyCostChecker>()->GetCostFor(who.influenceID, *wall) : ResourceAmounts();
}

void NetMsg_ClientRequest_Rebuild::Do(const PlayerVo& who) const {
    auto& ruins = *GameFacade::Find<RebuildSystem>();
    if (tile != kAll) return ruins.Rebuild(who.influenceID, tile);
    for (IVec2 ruin : ruins.Tiles(who.influenceID))
        GameFacade::Find<Deeds>()->DoFor(who, NetMsg_ClientRequest_Rebuild{ruin});
}

}  // namespace fg
