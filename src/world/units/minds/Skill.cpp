/*
 * Hands the unit over to its skill from start to end: the unit stops, the skill starts, and each
 * tick asks whether it is finished.
 */
#include "world/units/IUnitSkill.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"

namespace fg {
namespace {

class SkillTask final : public UnitAITask {
  public:
    void SwitchIn(Unit_AI_ShareData& unit) override {
        unit.Mover().Stop(true);
        unit.Skill()->Start();
    }
    State Tick(Unit_AI_ShareData& unit) override {
        return unit.Skill()->IsFinished() ? State::TimeOver : State::Running;
    }
    void SwitchOut(Unit_AI_ShareData& unit) override { unit.Skill()->End(); }
    // Nothing more important breaks in while the skill runs.
    bool IsCanAbort() const override { return false; }
};

/// Does what only it can do.
class AIBehaviour_SkillAttack final : public UnitAIBehaviour {
    // Units without a skill lose this behaviour when their mind is built, so the calls below
    // needn't check.
    bool IsPossible() const override { return Unit().Skill(); }
    bool CanStart() override { return Unit().Skill()->CanStart(); }
    void SwitchIn() override { SwitchToTask(skill_); }

    SkillTask skill_;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_SkillAttack, "Skill");

}  // namespace
}  // namespace fg
