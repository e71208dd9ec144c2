#include "world/units/skills/OSO_CP_GraveStoneSummoner.h"

#include "core/FGToolUtil.h"
#include "engine/frame/Clock.h"
#include "engine/nav/NavMover.h"
#include "engine/net/Wire.h"
#include "engine/objects/Node.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/combat/buffs/BuffManager_Cp.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/Common_BB_TerrainTileInfo_Reference_Barren.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/ActorAnimation.h"
#include "world/units/OSO_CP_UnitAI.h"
#include "world/units/Unit_AI_ShareData.h"

namespace fg {
namespace {

constexpr float kInterval = 2;  // seconds
constexpr int kBarren = 15;     // tiles across

/// Two in three are strong, two in five shoot.
std::string PickUndead() {
    const bool isStrong = Random::Get().Fraction() <= 0.65f, shoots = Random::Get().Fraction() <= 0.4f;
    return fmt::format("Undead_Skeleton{}_Lv{}", shoots ? "Bow" : "Knife", isStrong ? 3 : 2);
}

void Rise(ActorAnimation& animation) {
    animation.Play(ActorTrigger::Rise);
    animation.Await("Stand", animation.LengthOf(ActorTrigger::Rise),
                    Callback<>(&animation, [&animation] { animation.Play(ActorTrigger::Idle); }));
}

}  // namespace

void OSO_CP_GraveStoneSummoner::OnBegin(const OSOInitContext& context) {
    Host().AddComponent<Common_BB_TerrainTileInfo_Reference_Barren>(kBarren);
    if (IsDriven()) Rise(*Root().Get<ActorAnimation>());
    if (auto* mover = Root().Get<NavMover>()) mover->SetWalking(false);       // whom it calls can't push it aside
    if (auto* mind = Host().TryGetComponent<OSO_CP_UnitAI>()) mind->Pause();  // a stone neither turns nor falls asleep
    unit_ = Host().TryGetComponent<Unit_AI_ShareData>();

    const Left whole;
    Left left;
    const std::string* saved = context.SavedData(SaveKey());
    if (saved && !ReadWire(*saved, left)) left = whole;
    nextSummonAt_ = Clock::Get().Now() + std::max(left.summons, 0.0f);  // maps from elsewhere may say anything
    breaksAt_ = Clock::Get().Now() + std::min(left.breaks, whole.breaks);
}

/// On a map that is being made its time hasn't begun.
std::string OSO_CP_GraveStoneSummoner::SaveData() const {
    if (Services().IsEdited()) return {};
    const double now = Clock::Get().Now();
    WireWriter writer;
    writer(Left{static_cast<float>(breaksAt_ - now), static_cast<float>(nextSummonAt_ - now)});
    return writer.Take();
}

void OSO_CP_GraveStoneSummoner::OnTick() {
    const double now = Clock::Get().Now();
    if (Host().IsDead()) return;
    if (now >= breaksAt_) return Host().RequestDead(DeadReason::Beaten);
    if (now < nextSummonAt_) return;
    nextSummonAt_ += kInterval;
    Summon();
}

void OSO_CP_GraveStoneSummoner::Summon() {
    constexpr int kFewest = 2, kMost = 4;
    const AttackOrderValue& order = unit_->attackOrder;
    const MindType mind = order.isHaveData ? MindType::Marching : MindType::Wild;
    const DamageTarget* boss = unit_->AttackableIn(TargetSlot::Tracked);
    const Vec3 centre = Root().Position();
    for (int i = kFewest + Random::Get().Index(kMost - kFewest + 1); i > 0; --i) {
        const float x = Random::Get().Range(-1, 1), z = Random::Get().Range(-1, 1);
        const OSOHost* undead = Services().facade.SpawnOnServer({.position = {centre.x + x, 0, centre.z + z},
                                                                 .metaID = PickUndead(),
                                                                 .shili = Container().ShiLi_String(),
                                                                 .ext = {.isHaveData = true,
                                                                         .unitAIStrategy = mind,
                                                                         .unitAIAttackOrder = order,
                                                                         .rawAnAInfo = OSO_CP_AnAInfo::RawOf(Host())}});
        auto* buffs = undead ? undead->TryGetComponent<BuffManager_Cp>() : nullptr;
        if (buffs) buffs->AddBuffWithTarget("Buff_KingCalvary_SummonUnit", boss ? boss->UniqueID() : 0);
    }
}
REGISTER_ABILITY(OSO_CP_GraveStoneSummoner);

}  // namespace fg
