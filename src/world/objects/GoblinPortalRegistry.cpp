#include "world/objects/GoblinPortalRegistry.h"

#include "core/scene/GameFacade.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

std::vector<OSOHost*> GoblinPortalRegistry::GetHostilePortals(std::string_view influenceID) const {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    std::vector<OSOHost*> found;
    for (OSOHost* host : portals_) {
        if (influences && influences->IsHostile(host->Container().ShiLi_String(), influenceID)) found.push_back(host);
    }
    return found;
}

std::vector<OSOHost*> GoblinPortalRegistry::GetPortals(std::string_view influenceID) const {
    std::vector<OSOHost*> found;
    std::copy_if(portals_.begin(), portals_.end(), std::back_inserter(found),
                 [&](const OSOHost* portal) { return portal->Container().ShiLi_String() == influenceID; });
    return found;
}

}  // namespace fg
