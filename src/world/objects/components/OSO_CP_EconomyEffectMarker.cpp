#include "world/objects/components/OSO_CP_EconomyEffectMarker.h"

#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

void OSO_CP_EconomyEffectMarker::OnInfluenceChanged() {
    Tell(std::exchange(side_, Container().ShiLi_Side()));
    Tell(side_);
}

void OSO_CP_EconomyEffectMarker::Tell(Side side) {
    if (side != kNoSide) Services().onBuildingEffectsChanged(side);
}

}  // namespace fg
