#include "play/deeds/Struct_NetLinkMessage_OSOFacade_CreateNew.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "play/construction/BuildOffer.h"
#include "play/construction/placement/PlacementCheck.h"
#include "play/deeds/Deed.h"
#include "play/economy/EconomyCostChecker.h"
#include "world/influence/GamePlayers.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/terrain/TerrainService.h"

namespace fg {

/// Square to the tiles and not out of this world, whatever a guest's game says.
PlacementSpot Struct_NetLinkMessage_OSOFacade_CreateNew::Spot(const PlayerVo& who) const {
    constexpr float kFurthest = 1e6f, kQuarter = 90, kTurn = 360;
    return {.metaID = metaID,
            .position = glm::clamp(anchorPos, -kFurthest, kFurthest),
            .yaw = std::fmod(std::round(std::fmod(rotationY, kTurn) / kQuarter) * kQuarter, kTurn),
            .influenceID = who.influenceID};
}

const char* Struct_NetLinkMessage_OSOFacade_CreateNew::Refusal(const PlayerVo& who) const {
    if (createType == OSOFacade::kFromStock) {
        if (BuildOffer::Stored(who, metaID) < 1) return "Build/NoneLeft";
    } else if (createType != OSOFacade::kPaid || !BuildOffer::Has(who, metaID)) {
        return "Build/NotOffered";
    }
    auto* objects = GameFacade::Find<OSOServices>();
    if (!objects) return "Build/NotOffered";
    return PlacementCheck(Spot(who), objects->terrain.Grid()).Reason();
}

ResourceAmounts Struct_NetLinkMessage_OSOFacade_CreateNew::Price(const PlayerVo& who) const {
    const auto* costs = GameFacade::Find<EconomyCostChecker>();
    return costs && createType == OSOFacade::kPaid ? costs->GetCostFor(who.influenceID, metaID) : ResourceAmounts();
}

void Struct_NetLinkMessage_OSOFacade_CreateNew::Do(const PlayerVo& who) const {
    if (createType == OSOFacade::kFromStock) GamePlayers::Current()->ChangeItem(metaID, -1, who.uid);
    const PlacementSpot spot = Spot(who);
    OSOHost* placed = GameFacade::Find<OSOServices>()->facade.SpawnOnServer(
        {.position = spot.position, .rotationY = spot.yaw, .metaID = metaID, .shili = who.influenceID});
    if (placed) FarrowgateFacade::NOTIFY().Broadcast(Notices::kPlaced, placed);
}
REGISTER_DEED(Struct_NetLinkMessage_OSOFacade_CreateNew);

}  // namespace fg
