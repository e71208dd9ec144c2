#include "play/deeds/NetMsg_ClientRequest_Repair_Building.h"

#include "play/construction/OwnBuildings.h"
#include "play/deeds/Deed.h"
#include "play/rules/RepairSystem.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/OSO_CP_RepairState.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

REGISTER_DEED(NetMsg_ClientRequest_Repair_Building);

const char* NetMsg_ClientRequest_Repair_Building::Refusal(const PlayerVo& who) const {
    if (isRepairAll) return RepairSystem::FindDamaged(who.influenceID).empty() ? "Deed/NothingToRepair" : nullptr;
    const OSOHost* building = OwnBuildings::Find(who, uniqueID);
    if (!building) return "Deed/TooLate";
    return RepairSystem::IsDamaged(*building) ? nullptr : "Deed/NothingToRepair";
}

ResourceAmounts NetMsg_ClientRequest_Repair_Building::Price(const PlayerVo&) const {
    return {.gold = RepairSystem::kGold};
}

void NetMsg_ClientRequest_Repair_Building::Do(const PlayerVo& who) const {
    const auto repair = [](const OSOHost& building) { building.TryGetComponent<OSO_CP_RepairState>()->StartRepair(); };
    if (!isRepairAll) return repair(*OwnBuildings::Find(who, uniqueID));
    const std::vector<OSOHost*> damaged = RepairSystem::FindDamaged(who.influenceID);
    repair(*damaged.front());
    for (size_t i = 1; i < damaged.size(); ++i) {
        const NetMsg_ClientRequest_Repair_Building next{.uniqueID = damaged[i]->Container().UniqueID()};
        if (GameFacade::Find<Deeds>()->DoFor(who, next)) break;
    }
}

}  // namespace fg
