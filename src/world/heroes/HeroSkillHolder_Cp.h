#pragma once
#include "engine/frame/Routine.h"
#include "world/heroes/skills/HeroSkill.h"
#include "world/objects/OSOComponent.h"
#include "world/objects/OSOComponentNet.h"

namespace fg {

/// Lets a hero use his skills, one at a time. The peer that decides for him begins them; all know when he is at one.
class HeroSkillHolder_Cp final : public OSOComponent {
  public:
    /// He is at one.
    bool IsDuring() const { return isDuring_; }
    /// He has begun with this one, and nothing has come of it yet.
    bool IsAbout(const HeroSkillLevelMeta* level) const { return level && level == coming_; }
    /// His fights stop for it. `place` is where it was aimed: then he stays where it has brought him.
    void Use(const HeroSkillLevelMeta& level, Vec3 place);
    /// So that he stays where the skill leaves him, instead of going on to where he was sent before.
    void ForgetOrders();
    void OnDead(DeadReason) override { skill_.Stop(); }

  private:
    Routine<> Perform(std::unique_ptr<HeroSkill> skill, const HeroSkillLevelMeta& level, Vec3 place);

    RoutineHandle skill_;
    OSOSynced<bool> isDuring_{this, false};
    const HeroSkillLevelMeta* coming_ = nullptr;
};

}  // namespace fg
