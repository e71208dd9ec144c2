#include "world/combat/OSO_CP_Blood.h"

#include "core/FGLog.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"

namespace fg {

void OSO_CP_Blood::OnBegin(const OSOInitContext& context) {
    static const HashedName kMaxBlood("Property_MaxBlood");
    const bool isNew = context.mode == OSOInitMode::GamePlay_First_LoadEGM ||
                       context.mode == OSOInitMode::GamePlay_First_Create ||
                       context.mode == OSOInitMode::GamePlay_OSO_LevelUp;
    const int most = Host().Property<int>(kMaxBlood).value_or(0);
    ShareBB_Table& properties = Host().OwnProperties();
    max_ = &properties.GetOrCreate<ShareBB_Int>("Property_MaxBlood");
    now_ = &properties.GetOrCreate<ShareBB_Int>("Property_NowBlood");
    if (!context.isMasterClient || !isNew) return;
    max_->SetValue(most);
    now_->SetValue(most);
}

void OSO_CP_Blood::ChangeBlood(int delta, BloodChangeReason reason) {
    if (!Container().IsMasterClient()) return FGLog::LogError("Error_96552");
    if (Host().IsDead() || !now_) return;
    now_->SetValue(std::clamp(NowBlood() + delta, 0, std::max(MaxBlood(), 0)));
    if (NowBlood() > 0) return;
    Host().RequestDead(reason == BloodChangeReason::Beaten ? DeadReason::Beaten : DeadReason::BuffDamage);
}

}  // namespace fg
