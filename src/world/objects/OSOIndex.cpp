/*
 * Holds the home bases in the order of Add and picks from them by faction at each question,
 * reading owner and level from the hosts themselves. Nothing is cached, so a change of owner or
 * level needs no update here, just MarkDirty to tell others.
 */
#include "world/objects/OSOIndex.h"

#include "core/FGToolUtil.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/OSO_CP_BuildState.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

int OSOIndex::GetMaxHomebaseLevel(std::string_view influenceID) const {
    int highest = -1;
    for (const OSOHost* host : GetHomebases(influenceID)) {
        const auto* meta = ActorConfigTable::Get().Get<IBuildLevelMeta>(host->Container().MetaID());
        const auto* building = host->GetComponent<OSO_CP_BuildState>();
        // A level 3 base under construction counts as 2, and a level 1 base as 0, which still
        // differs from the -1 for no base. Bases without level data are passed over.
        const int unfinished = building && building->IsUnderConstruction() ? 1 : 0;
        if (meta) highest = std::max(highest, meta->Level() - unfinished);
    }
    return highest;
}

std::vector<OSOHost*> OSOIndex::GetHomebases(std::string_view influenceID) const {
    std::vector<OSOHost*> found;
    for (OSOHost* host : homebases_) {
        if (host->Container().ShiLi_String() == influenceID) found.push_back(host);
    }
    return found;
}

std::vector<OSOHost*> OSOIndex::GetOwnHomebases() const {
    const InfluenceData* own = GameFacade::Find<InfluenceManager>()->GetSelfPlayerInfluence();
    // Without a faction for this device's player the list is empty, unlike OSOHost::IsOwn, which
    // then says yes.
    return own ? GetHomebases(own->id) : std::vector<OSOHost*>();
}

OSOHost* OSOIndex::GetRandomHomebase(std::string_view influenceID) const {
    const std::vector<OSOHost*> all = GetHomebases(influenceID);
    return FGToolUtil::RandomItem(all);
}

std::vector<OSOHost*> OSOIndex::GetFriendlyHomebases(std::string_view influenceID) const {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    std::vector<OSOHost*> found;
    for (OSOHost* host : homebases_) {
        const std::string& owner = host->Container().ShiLi_String();
        // Its own bases are compared by id first, so they are found even when there is no
        // InfluenceManager.
        if (owner == influenceID || (influences && influences->IsAlly(owner, influenceID))) found.push_back(host);
    }
    return found;
}

void OSOIndex::Add(OSOHost& host) {
    homebases_.push_back(&host);
    MarkDirty();
}

void OSOIndex::Remove(OSOHost& host) {
    std::erase(homebases_, &host);
    MarkDirty();
}

void OSOIndex::MarkDirty() {
    // Sent at the end of the frame, so receivers see the list after that frame's changes and not
    // halfway through them.
    FarrowgateFacade::NOTIFY().BroadcastAtFrameEnd(Notices::kHomebasesChanged);
}

}  // namespace fg
