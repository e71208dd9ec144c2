#pragma once
#include "core/Common.h"
#include "data/schema/PlayerVo.h"
#include "data/schema/ResourceAmounts.h"
#include "engine/base/Math.h"

namespace fg {

/// Builds a wall again that was beaten down.
struct NetMsg_ClientRequest_Rebuild {
    static constexpr IVec2 kAll{-1};
    IVec2 tile = kAll;  ///< where it stood; else all of the player's side, the latest first, each that can be paid

    const char* Refusal(const PlayerVo& who) const;
    ResourceAmounts Price(const PlayerVo& who) const;  ///< of one wall
    void Do(const PlayerVo& who) const;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(tile);
    }
};

}  // namespace fg
