#include "world/objects/components/OSO_CP_EconomyEffectMarker.h"

#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

void OSO_CP_EconomyEffectMarker::OnInfluenceChanged() {
    const std::string before = std::exchange(influenceID_, Container().ShiLi_String());
    if (!before.empty()) Tell(before);
    Tell(influenceID_);
}

void OSO_CP_EconomyEffectMarker::Tell(const std::string& influenceID) {
    Services().onBuildingEffectsChanged(influenceID);
}

}  // namespace fg
