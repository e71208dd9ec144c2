#include "world/heroes/HeroSkillHolder_Cp.h"

#include "data/meta/records/HeroMeta.h"
#include "world/objects/OSOHost.h"
#include "world/units/ActorAnimation.h"
#include "world/units/OSO_CP_UnitAI.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/Unit_AI_ShareData.h"

namespace fg {

void HeroSkillHolder_Cp::Use(const HeroSkillLevelMeta& level, Vec3 place) {
    auto skill = Kinds<HeroSkill>::Make(level.skillName);
    if (skill && !isDuring_) skill_ = StartRoutine(this, Perform(std::move(skill), level, place));
}

Routine<> HeroSkillHolder_Cp::Perform(std::unique_ptr<HeroSkill> skill, const HeroSkillLevelMeta& level, Vec3 place) {
    isDuring_ = true;
    coming_ = &level;
    Host().GetComponent<OSO_CP_UnitAI>()->Pause();
    Host().GetComponent<UnitPathMove_Cp>()->Stop(true);
    const Vec3 here = Root().Position();
    const Vec3 way = Vec3(place.x, here.y, place.z) - here;
    const float distance = glm::length(way);
    if (level.range <= 0) {
        place = here;
    } else if (distance > 0) {
        place = here + way * std::min(1.0f, level.range / distance);
        Root().LookAt(place);
    }
    if (level.range > 0) ForgetOrders();
    auto& animation = *Root().Get<ActorAnimation>();
    animation.Play(static_cast<ActorTrigger>(level.animationID));

    co_await Seconds(skill->WindUp());
    coming_ = nullptr;
    const HeroSkillUse use{Host(), level, place};
    skill->Release(use);
    co_await Seconds(skill->Hold(use));
    isDuring_ = false;
    animation.Play(ActorTrigger::Idle);
    Unit_AI_Target& post = Host().GetComponent<Unit_AI_ShareData>()->GetTarget(TargetSlot::GuardPoint);
    if (!post.IsValid()) post.SetPosition(Root().Position());
    Host().GetComponent<OSO_CP_UnitAI>()->Resume();
}

void HeroSkillHolder_Cp::ForgetOrders() {
    auto& mind = *Host().GetComponent<Unit_AI_ShareData>();
    for (TargetSlot slot :
         {TargetSlot::PlayerPoint, TargetSlot::PlayerTarget, TargetSlot::NearGuardPoint, TargetSlot::GuardPoint})
        mind.GetTarget(slot).Clear();
}

}  // namespace fg
