#pragma once
#include <cstdint>

#include "data/schema/PlayerVo.h"
#include "data/schema/ResourceAmounts.h"

namespace fg {

/// Has a damaged building repaired, which goes on until its next hit.
struct NetMsg_ClientRequest_Repair_Building {
    uint32_t uniqueID = 0;
    bool isRepairAll = false;  ///< then all of the player's side, one after the other, as far as the money goes

    const char* Refusal(const PlayerVo& who) const;
    ResourceAmounts Price(const PlayerVo& who) const;  ///< of one building
    void Do(const PlayerVo& who) const;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(uniqueID, isRepairAll);
    }
};

}  // namespace fg
