#pragma once
#include "core/Common.h"
#include "data/schema/PlayerVo.h"
#include "engine/base/Math.h"

namespace fg {

/// The player's hero uses one of his skills.
struct UseHeroSkill {
    int slot = 0;   ///< 0 to 2
    Vec3 place{0};  ///< for those that are aimed

    const char* Refusal(const PlayerVo& who) const;
    void Do(const PlayerVo& who) const;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(slot, place);
    }
};

}  // namespace fg
