#include "play/deeds/Turn.h"

#include "play/construction/OwnBuildings.h"
#include "play/deeds/Deed.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/OSO_CP_Turning.h"

namespace fg {

REGISTER_DEED(Turn);

const char* Turn::Refusal(const PlayerVo& who) const {
    const OSOHost* found = OwnBuildings::Find(who, building);
    if (!found) return "Deed/TooLate";
    return found->TryGetComponent<OSO_CP_Turning>() ? nullptr : "Deed/CannotTurn";
}

void Turn::Do(const PlayerVo& who) const {
    OwnBuildings::Find(who, building)->TryGetComponent<OSO_CP_Turning>()->TurnRight();
}

}  // namespace fg
