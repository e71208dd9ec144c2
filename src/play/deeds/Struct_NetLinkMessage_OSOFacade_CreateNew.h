#pragma once
#include <string>

#include "core/Common.h"
#include "data/schema/PlayerVo.h"
#include "data/schema/ResourceAmounts.h"
#include "engine/base/Math.h"

namespace fg {

struct PlacementSpot;

/// Places a building, bought or from the player's storage.
struct Struct_NetLinkMessage_OSOFacade_CreateNew {
    Vec3 anchorPos{0};  ///< on the origin tile of its footprint
    std::string metaID;
    float rotationY = 0;  ///< degrees
    int createType = 1;   ///< OSOFacade::kPaid or kFromStock

    const char* Refusal(const PlayerVo& who) const;
    ResourceAmounts Price(const PlayerVo& who) const;
    void Do(const PlayerVo& who) const;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(anchorPos, metaID, rotationY, createType);
    }

  private:
    PlacementSpot Spot(const PlayerVo& who) const;
};

}  // namespace fg
