#pragma once
#include <cstdint>

#include "data/schema/PlayerVo.h"

namespace fg {

/// Pulls down a building of one's own; half of its price comes back.
struct TearDown {
    uint32_t building = 0;

    const char* Refusal(const PlayerVo& who) const;
    void Do(const PlayerVo& who) const;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(building);
    }
};

}  // namespace fg
