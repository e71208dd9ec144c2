#pragma once
#include "data/schema/PlayerVo.h"

namespace fg {

/// Spends one of the points that the player's hero got with his levels on a skill.
struct LearnHeroSkill {
    int slot = 0;   ///< 0 to 2
    int level = 0;  ///< that it has: another tap before the host has answered doesn't spend another point

    const char* Refusal(const PlayerVo& who) const;
    void Do(const PlayerVo& who) const;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(slot, level);
    }
};

}  // namespace fg
