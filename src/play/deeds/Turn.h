#pragma once
#include <cstdint>

#include "data/schema/PlayerVo.h"

namespace fg {

/// Turns a building to the right by a quarter.
struct Turn {
    uint32_t building = 0;

    const char* Refusal(const PlayerVo& who) const;
    void Do(const PlayerVo& who) const;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(building);
    }
};

}  // namespace fg
