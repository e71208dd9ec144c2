#include "play/deeds/Struct_NetLinkMessage_OSOFacade_CreateNew.h"

#include "play/build/BuildOffer.h"
#include "play/build/placement/PlacementCheck.h"
#include "play/deeds/Deed.h"
#include "play/economy/EconomyCostChecker.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "world/map/TerrainService.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {

const char* Struct_NetLinkMessage_OSOFacade_CreateNew::Refusal(const PlayerVo& who) const {
    if (createType == OSOFacade::kFromStock) {
        if (BuildOffer::Stored(who, metaID) < 1) return "Build/NoneLeft";
    } else if (createType != OSOFacade::kPaid || !BuildOffer::Has(who, metaID)) {
        return "Build/NotOffered";
    }
    auto* objects = GameFacade::Find<OSOServices>();
    if (!objects) return "Build/NotOffered";
    const PlacementSpot spot{.metaID = metaID, .position = anchorPos, .yaw = rotationY, .influenceID = who.influenceID};
    return PlacementCheck(spot, objects->terrain.Grid()).Reason();
}

ResourceAmounts Struct_NetLinkMessage_OSOFacade_CreateNew::Price(const PlayerVo& who) const {
    const auto* costs = GameFacade::Find<EconomyCostChecker>();
    return costs && createType == OSOFacade::kPaid ? costs->GetCostFor(who.influenceID, metaID) : ResourceAmounts();
}

void Struct_NetLinkMessage_OSOFacade_CreateNew::Do(const PlayerVo& who) const {
    if (createType == OSOFacade::kFromStock) Mono_GamePlay_GlobalData::Current()->ChangeItem(metaID, -1, who.uid);
    GameFacade::Find<OSOServices>()->facade.SpawnOnServer(
        {.position = anchorPos, .rotationY = rotationY, .metaID = metaID, .shili = who.influenceID});
}
REGISTER_DEED(Struct_NetLinkMessage_OSOFacade_CreateNew);

}  // namespace fg
