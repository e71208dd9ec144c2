#include "world/heroes/HeroLevel_Cp.h"

#include "data/meta/records/HeroMeta.h"
#include "engine/frame/Clock.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/objects/OSOHost.h"

namespace fg {

void HeroLevel_Cp::SetLevel(const HeroLevelMeta& level, int life) {
    level_ = &level;
    const int most = std::max(level.maxHP + OSO_CP_AnAInfo::Of(Host()).extraBlood, 1);
    Host().GetComponent<OSO_CP_Blood>()->SetBlood(std::clamp(life, 1, most), most);
    Host().GetComponent<OSO_CP_AttackProperty>()->SetStrength(level.damage, level.cooldown);
}

/// Also after a hit that does no harm.
void HeroLevel_Cp::OnBeaten(const HitInfo&) {
    constexpr double kRest = 5;  // seconds
    recoversAt_ = Clock::Get().Now() + kRest;
}

void HeroLevel_Cp::OnTick() {
    if (!level_ || Clock::Get().Now() < recoversAt_ || !Host().Target()->Blood()->IsHurt()) return;
    Host().Target()->Blood()->ChangeBlood(level_->hpRegen, BloodChangeReason::Buff);
}

}  // namespace fg
