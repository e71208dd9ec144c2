#include "play/rules/WinLoseGoal.h"

#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "engine/frame/Delays.h"
#include "proto_main_game_gameplay.pb.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/DeadReason.h"

namespace fg {

Proto_GamePlay_WinLose_HandlerState WinLoseGoal::ToMessage() const {
    Proto_GamePlay_WinLose_HandlerState state;
    state.set_type(Type());
    state.set_isenable(isEnabled_);
    state.set_isdue(IsDue());
    state.mutable_bosses()->insert(bosses_.begin(), bosses_.end());
    return state;
}

void WinLoseGoal::Load(const Proto_GamePlay_WinLose_HandlerState& saved) {
    isEnabled_ = saved.isenable();
    bosses_ = {saved.bosses().begin(), saved.bosses().end()};
    if (saved.isdue()) JudgeSoon();
}

void WinLoseGoal::JudgeSoon() {
    constexpr float kPatience = 1;  // seconds
    isDue_ = true;
    Delays::Get().Call(kPatience, this, [this] {
        isDue_ = false;
        Judge();
    });
}

void WinLoseGoal::CountBoss(const Struct_DeadNotifyInfo& boss, const PropertyKey<ShareBB_Int>& limit, bool isWin) {
    if (!isEnabled_) return;
    const int enough = GameFacade::Find<OSOPropertyReader>()->TryGet(limit, "", "").value_or(1);
    const auto& influences = *GameFacade::Find<InfluenceManager>();
    for (const InfluenceData* enemy : influences.ListRelatedInfluences(boss.belongInfluence)) {
        if (++bosses_[enemy->id] >= enough) End(enemy->id, isWin);
    }
}

}  // namespace fg
