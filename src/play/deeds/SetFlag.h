#pragma once
#include <cstdint>

#include "core/Common.h"
#include "data/schema/PlayerVo.h"
#include "engine/base/Math.h"

namespace fg {

/// Sends the soldiers of a building to a tile, which they guard from then on.
struct SetFlag {
    uint32_t building = 0;
    IVec2 tile{0};

    const char* Refusal(const PlayerVo& who) const;
    void Do(const PlayerVo& who) const;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(building, tile);
    }
};

}  // namespace fg
