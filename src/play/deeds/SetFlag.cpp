#include "play/deeds/SetFlag.h"

#include "data/meta/objects/Properties.h"
#include "play/construction/FlagRange.h"
#include "play/construction/OwnBuildings.h"
#include "play/deeds/Deed.h"
#include "world/objects/OSOHost.h"

namespace fg {

REGISTER_DEED(SetFlag);

const char* SetFlag::Refusal(const PlayerVo& who) const {
    const OSOHost* found = OwnBuildings::Find(who, building);
    if (!found) return "Deed/TooLate";
    return FlagRange::Refusal(FlagRange::Tiles(*found), tile);
}

void SetFlag::Do(const PlayerVo& who) const {
    OSOHost* found = OwnBuildings::Find(who, building);
    found->OwnProperties().GetOrCreate(Properties::kSetFlagIndex).SetValue({tile.x, tile.y, 1});
}

}  // namespace fg
