#include "world/combat/SideLevels.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "engine/objects/ComponentType.h"
#include "ui/scene/SceneFlowState.h"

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

void SideLevels::OnActive(bool, bool now) {
    if (!now || !SceneFlowState::Get().isSceneReady) return;
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kEndlessGameBegins);
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kAnAChanged);
}

REGISTER_COMPONENT(SideLevels);

}  // namespace fg
