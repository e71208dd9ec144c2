/*
 * Pushes units instead of hurting them: at the clip's trigger everybody in the circle who can be
 * moved gets one instant force. Its direction comes from the trap's yaw and the forward setting,
 * its strength from the attack property, scaled by the levels of both sides. Pace and sound are
 * left to the base class.
 */
#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/combat/AnA_Calculator.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/objects/OSOHost.h"
#include "world/towers/attacks/Mono_Tower_Attack_Logic_UserAnimator.h"
#include "world/units/PhysicMove_Cp.h"

namespace fg {

/// Throws everybody around a place, friends too, up and to where it looks:
///
///     Trap_Spring use=objects/Trap
///         + Mono_Spring_Attack forward=0.65 sound=Audio_Attack_Tower_Totem effect=effects/Dust
class Mono_Spring_Attack final : public Mono_Tower_Attack_Logic_UserAnimator {
  public:
    struct Settings {
        float forward = 1;  ///< to 1 up
        std::string sound;
        std::string effect;  ///< in the middle of them
        AttackShow Show() const { return {.burst = effect, .sound = sound, .throws = true}; }
    };
    static void DescribeFields(SettingsOf<Mono_Spring_Attack>& fields) {
        fields.Add("forward", &Settings::forward);
        fields.Add("sound", &Settings::sound);
        fields.Add("effect", &Settings::effect);
    }
    explicit Mono_Spring_Attack(const Settings& settings)
        : Mono_Tower_Attack_Logic_UserAnimator(settings.sound), forward_(settings.forward), effect_(settings.effect) {}

  protected:
    void MasterOnly_OnAttackTrigger() override {
        // Sine and cosine need radians. A yaw of 0 looks along z, one of 90 degrees along x.
        const float yaw = Root().Yaw() * kDegrees;
        const Vec3 facing(std::sin(yaw), 0, std::cos(yaw));
        // Normalized, so forward changes the angle but not the strength. A value of 1 throws at 45
        // degrees, and 0.65 gives about 0.54 ahead and 0.84 up, some 57 degrees.
        const Vec3 way = glm::normalize(facing * forward_ + Vec3(0, 1, 0));
        const float level = OSO_CP_AnAInfo::Of(Host()).attackLevel;
        const float power = AttackProperty().PhysicForcePower();
        TargetList thrown;
        // Uses a filter of its own, not that of the target search, since here friends count too,
        // while flyers and whatever isn't a unit stay out.
        TargetQuery::InCircle(TargetSearch().Centre(), AttackProperty().AttackRange(),
                              {.relation = TargetFilter::Relation::Anybody, .flyers = false, .unitsOnly = true},
                              thrown);
        for (const DamageTarget* target : thrown) {
            auto* body = target->Host().TryGetComponent<PhysicMove_Cp>();
            const float defence = OSO_CP_AnAInfo::Of(target->Host()).defenceLevel;
            // Whoever has no PhysicMove_Cp can't be pushed and is passed over.
            if (body)
                body->AddInstantForce(way * AnA_Calculator::ScaleForce(power, level, defence),
                                      Container().ShiLi_String());
        }
    }
    void AllClient_OnAttackTrigger() override { FxSpawner::SpawnAtPosition(effect_, TargetSearch().Centre()); }

  private:
    const float forward_;
    const std::string effect_;
};
REGISTER_ABILITY(Mono_Spring_Attack);

}  // namespace fg
