/*
 * Burns a strip in front of the dragon again and again while the skill lasts. Start sets the ticks
 * going, but they do nothing until the clip's trigger sets isBreathing_; from then on each tick
 * looks anew who is in the strip, until the cast is no longer active.
 */
#include "engine/objects/Node.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/ActorAnimation.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Breathes black fire over all that lies before it on the ground; buildings in it stand still.
class Mono_Boss_DarkDragon_SkillAttack final : public Mono_Unit_SkillAgent_InstanceAttack {
  public:
    struct Settings : Mono_Unit_SkillAgent_Core::Settings {
        float width = 2;  ///< tiles
    };
    static void DescribeFields(SettingsOf<Mono_Boss_DarkDragon_SkillAttack>& fields) {
        Mono_Unit_SkillAgent_Core::DescribeFields(fields);
        fields.Add("width", &Settings::width);
    }
    explicit Mono_Boss_DarkDragon_SkillAttack(const Settings& settings)
        : Mono_Unit_SkillAgent_InstanceAttack(settings), width_(settings.width) {}

    float TickInterval() const override { return IsActive() ? kGap : kNever; }

    void Start() override {
        Mono_Unit_SkillAgent_InstanceAttack::Start();
        // Still set from the last cast; left so, the fire would begin before the mouth opens.
        isBreathing_ = false;
        Wake();
    }

    void OnTick() override {
        if (!IsActive() || !isBreathing_) return;
        const Vec3 from = Root().Position(), mouth = Muzzle();
        const Vec3 way(mouth.x - from.x, 0, mouth.z - from.z);
        // The strip follows the mouth, so it sweeps along when the head turns. A mouth straight
        // above the root gives a length of 0, which can't be normalized; then the way he faces
        // counts.
        const Vec3 ahead = glm::length(way) > 0 ? glm::normalize(way) : Root().Forward();
        TargetList burnt;
        TargetQuery::OnWay(from, from + ahead * Range(), width_, {.side = Container().ShiLi_Side(), .flyers = false},
                           burnt);
        // The hit sets no damage of its own; what it brings is the buff.
        TargetQuery::HitAll(burnt, {.attackerUniqueID = Container().UniqueID(),
                                    .attackerInfluenceID = Container().ShiLi_String(),
                                    .carryBuffMetaID = ActionMetaID()});
    }

  protected:
    void OnSkillTrigger() override { isBreathing_ = true; }

  private:
    static constexpr float kGap = 0.1f;

    const float width_;
    bool isBreathing_ = false;
};
REGISTER_ABILITY(Mono_Boss_DarkDragon_SkillAttack);

}  // namespace fg
