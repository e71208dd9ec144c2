#include "world/objects/GoblinPortalRegistry.h"

#include "core/scene/GameFacade.h"
#include "engine/objects/Node.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/ActorAnimation.h"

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

void GoblinPortalRegistry::OpenFor(std::string_view influenceID, Vec3 place) const {
    for (OSOHost* portal : GetPortals(influenceID)) {
        auto* animation = portal->Root().Get<ActorAnimation>();
        if (!animation || glm::distance(portal->Root().Position(), place) > kMouth) continue;
        animation->Play(ActorTrigger::Attack);
        animation->Await("Attack_Finish", animation->LengthOf(ActorTrigger::Attack),
                         {animation, [animation] { animation->Play(ActorTrigger::Idle); }});
    }
}

}  // namespace fg
