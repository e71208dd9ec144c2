#include "world/combat/OSO_CP_SceneIcon.h"

#include "data/meta/tables/ActorConfigTable.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/combat/SideLevels.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

int KindOf(const OSOHost& host) {
    const auto* record = ActorConfigTable::Get().TryGet<IAnAUpgradeMeta>(host.Container().MetaID());
    return record ? record->AnAKind() : IAnAUpgradeMeta::kNone;
}

}  // namespace

bool OSO_CP_SceneIcon::IsNeededBy(const OSOHost& host) {
    return KindOf(host) != IAnAUpgradeMeta::kNone;
}

std::string OSO_CP_SceneIcon::Text() const {
    const bool isAttack = KindOf(Host()) == IAnAUpgradeMeta::kAttack;
    const float level = isAttack ? OSO_CP_AnAInfo::RawOf(Host()).attackLevel
                                 : SideLevels::Current()->BuildingArmour(Container().ShiLi_Int());
    return fmt::format("{}+{:g}", isAttack ? kAttack : kArmour, level);
}

}  // namespace fg
