#include "world/combat/StatusFx_Cp.h"

#include "core/scene/GameFacade.h"
#include "data/meta/objects/Properties.h"
#include "engine/physics/Collider.h"
#include "input/GameCameraManager.h"
#include "services/SettingsStore.h"
#include "world/combat/buffs/BuffEffectSum.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/objects/components/OSO_CP_RepairState.h"

namespace fg {
namespace {

struct StatusFx {
    uint32_t flag;
    const char* effect;
};

// The first that holds is shown.
constexpr StatusFx kBodyFx[] = {{BodyFxFlag::kDarkDragonFire, "FX_Body_DarkDragon_Fire"},
                                {BodyFxFlag::kFire, "FX_Body_Fire"},
                                {BodyFxFlag::kIce, "FX_Body_Ice"},
                                {BodyFxFlag::kDeathWither, "FX_Body_DeathWither"},
                                {BodyFxFlag::kPoison, "FX_Body_Poison"},
                                {BodyFxFlag::kHeal, "FX_Body_Heal"}};
constexpr StatusFx kTopFx[] = {{TopFxFlag::kCurse, "FX_Top_Curse"},
                               {TopFxFlag::kDizzy, "FX_Top_Dizzy"},
                               {TopFxFlag::kCooldown, "FX_Top_Cooldown"}};

// How the flags travel: eight bits of each kind, then whether it has to stop work.
constexpr int kTopShift = 8, kMaterialShift = 16;
constexpr uint32_t kFlags = 0xff, kStopsWork = 1 << 24;

uint32_t Pack(const BuffEffectSum& sum) {
    return (sum.bodyFxFlags & kFlags) | (sum.topFxFlags & kFlags) << kTopShift |
           (sum.materialFlags & kFlags) << kMaterialShift | (sum.stopWorking ? kStopsWork : 0);
}

template <size_t kCount>
const char* FirstOf(const StatusFx (&all)[kCount], uint32_t flags) {
    for (const StatusFx& each : all) {
        if (flags & each.flag) return each.effect;
    }
    return nullptr;
}

}  // namespace

void StatusFx_Cp::OnBegin(const OSOInitContext&) {
    display_ = Host().TryGetComponent<OSO_CP_Display>();
    work_ = Host().TryGetComponent<BuildingWorkState_Cp>();
    repair_ = Host().TryGetComponent<OSO_CP_RepairState>();
    bodyPlace_ = Root().Find("PH_BodyFX");
    isBarracks_ = Host().Property(Properties::kSetFlagRange).value_or(0) > 0;
    OnBuffsChanged(0, flags_);
}

void StatusFx_Cp::ShowBuffs(const BuffEffectSum& sum) {
    flags_ = Pack(sum);
}

void StatusFx_Cp::OnBuffsChanged(uint32_t, uint32_t now) {
    const uint32_t material = now >> kMaterialShift;
    if (display_) {
        display_->Set(OSODisplayState::Buff_Fire, material & MaterialFlag::kFire);
        display_->Set(OSODisplayState::Buff_Ice, material & MaterialFlag::kIce);
        display_->Set(OSODisplayState::Buff_Poison, material & MaterialFlag::kPoison);
    }
    if (work_) work_->SetDisabled(now & kStopsWork);
    if (!Host().IsBeginning()) Refresh();
}

void StatusFx_Cp::OnWorkStateChanged(bool) {
    Refresh();
}

const char* StatusFx_Cp::BodyFx() const {
    return FirstOf(kBodyFx, flags_);
}

const char* StatusFx_Cp::TopFx() const {
    if (const char* ofBuffs = FirstOf(kTopFx, flags_ >> kTopShift)) return ofBuffs;
    if (work_ && work_->IsWithoutPower()) return "FX_Top_NotWorking";
    const bool hasFlag = !isBarracks_ || Host().Property(Properties::kSetFlagIndex).value_or(IVec3(0)).z > 0;
    if (!hasFlag) return "FX_Top_NoFlag";
    return repair_ && repair_->IsGettingBetter() ? "FX_Top_Repair" : nullptr;
}

void StatusFx_Cp::Refresh() {
    if (display_) display_->Set(OSODisplayState::NotWorking, work_ && work_->IsWithoutPower());
    Wake();
}

float StatusFx_Cp::TickInterval() const {
    constexpr float kInterval = 0.1f;
    return isBarracks_ || BodyFx() || TopFx() ? kInterval : kNever;
}

void StatusFx_Cp::OnTick() {
    constexpr float kMargin = 2, kUsualWidth = 1;
    const auto* view = GameFacade::Find<GameCameraManager>();
    const auto* collider = Root().Get<Collider>();
    if (Host().IsDead() || !view || !collider) return Clear();
    const Bounds bounds = collider->WorldBounds();
    const Vec3 size = bounds.max - bounds.min, middle = (bounds.min + bounds.max) / 2.0f;
    const float width = std::max(size.x, size.z);
    if (!Host().IsShown() || !view->IsCubeInView(Root().Position(), width / 2 + kMargin)) return Clear();
    const Vec3 body = bodyPlace_ ? bodyPlace_->Position() : middle;
    body_.Show(BodyFx(), Root(), body, std::max(width / kUsualWidth, 0.6f));
    top_.Show(TopFx(), Root(), {middle.x, bounds.max.y, middle.z}, 1);
}

void StatusFx_Cp::Clear() {
    body_.Clear();
    top_.Clear();
}

void StatusFx_Cp::Mark::Show(const char* name, Node& object, Vec3 place, float scale) {
    if (name && shown == name) return;
    Clear();
    if (!name || SettingsStore::Get().renderSetting.isnotshowparticle()) return;
    effect = FGObjectPool::Request<Mono_FG_SmoothRecycle_MonoBehaviour>(name);
    if (!effect) return;
    shown = name;
    effect->GetNode().SetParent(&object);
    effect->GetNode().SetPosition(place);
    effect->GetNode().SetLocalScale(Vec3(scale));
}

void StatusFx_Cp::Mark::Clear() {
    if (effect) effect->CallToRecycleSelf();
    effect = nullptr;
    shown.clear();
}

}  // namespace fg
