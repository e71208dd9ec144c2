#pragma once
#include <string>

#include "data/schema/PlayerVo.h"
#include "data/schema/ResourceAmounts.h"

namespace fg {

/// Puts a building's next level in its place.
struct NetMsg_ClientRequest_LevelUp_Building {
    uint32_t uniqueID = 0;
    bool isLevelUpAll = false;  ///< then the others of its kind too, the nearest first, as far as the money goes

    const char* Refusal(const PlayerVo& who) const;
    ResourceAmounts Price(const PlayerVo& who) const;  ///< of the building itself
    void Do(const PlayerVo& who) const;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(uniqueID, isLevelUpAll);
    }

    /// Empty for the highest level, and for what has none.
    static std::string NextLevelOf(const std::string& metaID);
};

}  // namespace fg
