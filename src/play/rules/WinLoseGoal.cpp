#include "play/rules/WinLoseGoal.h"

#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/DeadReason.h"

namespace fg {

void WinLoseGoal::CountBoss(const Struct_DeadNotifyInfo& boss, const char* limitKey, bool isWin) {
    if (!isEnabled_) return;
    const int limit = GameFacade::Find<OSOPropertyReader>()->TryGet<int>(limitKey, "", "").value_or(1);
    const auto& influences = *GameFacade::Find<InfluenceManager>();
    for (const InfluenceData* enemy : influences.ListRelatedInfluences(boss.belongInfluence)) {
        if (++bosses_[enemy->id] >= limit) End(enemy->id, isWin);
    }
}

}  // namespace fg
