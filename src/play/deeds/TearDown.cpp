#include "play/deeds/TearDown.h"

#include "data/meta/objects/Properties.h"
#include "play/construction/OwnBuildings.h"
#include "play/deeds/Deed.h"
#include "world/objects/OSOHost.h"

namespace fg {

REGISTER_DEED(TearDown);

const char* TearDown::Refusal(const PlayerVo& who) const {
    const OSOHost* found = OwnBuildings::Find(who, building);
    if (!found) return "Deed/TooLate";
    return found->Property(Properties::kIsCanDelete).value_or(false) ? nullptr : "Deed/CannotRemove";
}

void TearDown::Do(const PlayerVo& who) const {
    OwnBuildings::Find(who, building)->RequestDead(DeadReason::Demolished);
}

}  // namespace fg
