#include "world/objects/components/OSO_CP_RepairState.h"

#include "core/FGLog.h"
#include "data/meta/objects/Properties.h"
#include "engine/frame/Clock.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/combat/StatusFx_Cp.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

void OSO_CP_RepairState::OnBegin(const OSOInitContext&) {
    blood_ = Host().GetComponent<OSO_CP_Blood>();
    state_ = &Host().OwnProperties().GetOrCreate(Properties::kRepairState);
    state_->onChanged.Add(this, [this] {
        if (auto* signs = Host().TryGetComponent<StatusFx_Cp>()) signs->Refresh();
    });
}

bool OSO_CP_RepairState::IsGettingBetter() const {
    return GetState() == kInRepair && blood_ && blood_->IsHurt();
}

bool OSO_CP_RepairState::IsDriven() const {
    return Container().IsMasterClient();
}

void OSO_CP_RepairState::OnBeaten(const HitInfo&) {
    constexpr double kRest = 5;  // seconds
    if (!Container().IsMasterClient() || !state_) return;
    restsUntil_ = Clock::Get().Now() + kRest;
    state_->SetValue(kWhole);
}

void OSO_CP_RepairState::OnTick() {
    constexpr float kHealed = 1 / 45.0f;  // of its life, each second
    if (!state_ || !blood_ || Clock::Get().Now() < restsUntil_) return;
    switch (state_->Value()) {
        case kWhole:
            if (blood_->IsHurt()) state_->SetValue(kDamaged);
            break;
        case kDamaged:
            if (!blood_->IsHurt()) state_->SetValue(kWhole);
            break;
        case kInRepair: {
            const int healed = static_cast<int>(static_cast<float>(blood_->MaxBlood()) * kHealed);
            blood_->ChangeBlood(std::max(healed, 1), BloodChangeReason::Buff);
            break;
        }
        default:
            FGLog::LogError("Error_31140: {}", state_->Value());
    }
}

}  // namespace fg
