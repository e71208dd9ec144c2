#include "world/objects/GoblinPortalRegistry.h"

#include "core/scene/GameFacade.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"

namespace fg {

std::vector<OSOHost*> GoblinPortalRegistry::GetHostilePortals(std::string_view influenceID) const {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    std::vector<OSOHost*> found;
    for (OSOHost* host : portals_) {
        if (influences && influences->IsHostile(host->Container().ShiLi_String(), influenceID)) found.push_back(host);
    }
    return found;
}

}  // namespace fg
