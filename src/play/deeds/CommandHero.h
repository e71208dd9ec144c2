#pragma once
#include "core/Common.h"
#include "data/schema/PlayerVo.h"
#include "engine/base/Math.h"

namespace fg {

/// Sends the player's hero to a place, or against an enemy. One who is at a skill only forgets where he was sent
/// before.
struct CommandHero {
    Vec3 place{0};
    uint32_t targetUniqueID = 0;  ///< 0 for the place

    const char* Refusal(const PlayerVo& who) const;
    void Do(const PlayerVo& who) const;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(place, targetUniqueID);
    }
};

}  // namespace fg
