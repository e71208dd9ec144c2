#include "world/combat/OSO_CP_Blood.h"

#include "core/FGLog.h"
#include "core/scene/GameFacade.h"
#include "input/GameCameraManager.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"

namespace fg {
namespace {

bool IsInView(const Node& object) {
    constexpr float kSize = 2;
    const auto* view = GameFacade::Find<GameCameraManager>();
    return view && view->IsCubeInView(object.Position(), kSize);
}

bool IsFoe(const Mono_OSO_Container_Core& container) {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    const InfluenceData* own = influences ? influences->GetSelfPlayerInfluence() : nullptr;
    return own && influences->IsHostile(own->id, container.ShiLi_String());
}

}  // namespace

void OSO_CP_Blood::OnBegin(const OSOInitContext& context) {
    static const HashedName kMaxBlood("Property_MaxBlood");
    const bool isNew = context.mode == OSOInitMode::GamePlay_First_LoadEGM ||
                       context.mode == OSOInitMode::GamePlay_First_Create ||
                       context.mode == OSOInitMode::GamePlay_OSO_LevelUp;
    const int most = Host().Property<int>(kMaxBlood).value_or(0);
    ShareBB_Table& properties = Host().OwnProperties();
    max_ = &properties.GetOrCreate<ShareBB_Int>("Property_MaxBlood");
    now_ = &properties.GetOrCreate<ShareBB_Int>("Property_NowBlood");
    if (context.isMasterClient && isNew) {
        max_->SetValue(most);
        now_->SetValue(most);
    }
    for (ShareBB_Int* value : {max_.Get(), now_.Get()}) value->onChanged.Add(this, &OSO_CP_Blood::OnChanged);
    isWatched_ = IsHurt();
}

void OSO_CP_Blood::ChangeBlood(int delta, BloodChangeReason reason) {
    if (!Container().IsMasterClient()) return FGLog::LogError("Error_96552");
    if (Host().IsDead() || !now_) return;
    const int64_t left = int64_t{NowBlood()} + delta;
    now_->SetValue(static_cast<int>(std::clamp<int64_t>(left, 0, std::max(MaxBlood(), 0))));
    if (NowBlood() > 0) return;
    Host().RequestDead(reason == BloodChangeReason::Beaten ? DeadReason::Beaten : DeadReason::BuffDamage);
}

// --- The bar

void OSO_CP_Blood::OnChanged() {
    if (isWatched_ || !IsHurt() || Host().IsDead()) return;
    isWatched_ = true;
    Wake();
}

float OSO_CP_Blood::TickInterval() const {
    constexpr float kRefresh = 0.1f;
    return isWatched_ ? kRefresh : kNever;
}

void OSO_CP_Blood::OnTick() {
    isWatched_ = IsHurt();
    if (!isWatched_ || !IsInView(Root())) return HideBar();
    if (!bar_) bar_ = OSOTopProgressBar::Create(IsFoe(Container()) ? "objects/FoeLifeBar" : "objects/LifeBar", Root());
    if (bar_) bar_->SetProgress(Part01());
}

void OSO_CP_Blood::HideBar() {
    if (bar_) bar_->Release();
    bar_ = nullptr;
}

void OSO_CP_Blood::OnDead(DeadReason) {
    HideBar();
}

void OSO_CP_Blood::OnEnd() {
    HideBar();
}

}  // namespace fg
