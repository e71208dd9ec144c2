#include "world/combat/SideLevels.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "engine/objects/ComponentType.h"
#include "world/objects/OSOServices.h"

namespace fg {

void SideLevels::OnStartClient() {
    running_ = this;
    levels.onChanged.Add(this, [] { FarrowgateFacade::NOTIFY().Broadcast(Notices::kAnAChanged); });
}

AnAInfo SideLevels::Of(int32_t side) const {
    const AnAInfo* known = levels.Find(side);
    return known ? *known : AnAInfo();
}

void SideLevels::Raise(int32_t side, int group, int which, float more) {
    AnAInfo all = Of(side);
    Struct_AnA_Info entry = all.GetLevelEntry(group);
    entry.Raise(which, more);
    all.SetLevelEntry(entry);
    levels.Set(side, std::move(all));
}

/// A script may begin it in the first frame, when the curtain hasn't opened yet.
void SideLevels::OnActive(bool, bool now) {
    const auto* objects = GameFacade::Find<OSOServices>();
    if (!now || !objects || !objects->hosts.IsGameStarted()) return;
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kEndlessGameBegins);
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kAnAChanged);
}

REGISTER_COMPONENT(SideLevels);

}  // namespace fg
