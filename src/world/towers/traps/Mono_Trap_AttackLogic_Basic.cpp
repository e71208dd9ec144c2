/*
 * Hits everybody in range whom the tower's filter admits, in one sweep at the clip's trigger. Who
 * is struck is settled only at that moment: somebody who has left the circle since the attack
 * began goes free, and somebody who has just entered is hit. The start sound comes with the clip,
 * the other sound with the blow, played by the base class.
 */
#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/objects/OSOHost.h"
#include "world/towers/attacks/Mono_Tower_Attack_Logic_UserAnimator.h"
#include "world/units/ActorAnimation.h"

namespace fg {

/// Strikes everybody around it at once:
///
///     Trap_Mine use=objects/Trap
///         + Mono_Trap_AttackLogic_Basic sound=Audio_Shot_Burst effect=effects/Explosion
class Mono_Trap_AttackLogic_Basic final : public Mono_Tower_Attack_Logic_UserAnimator {
  public:
    struct Settings {
        std::string startSound;  ///< as it is set off
        std::string sound;
        std::string effect;
        AttackShow Show() const { return {.burst = effect, .sound = sound}; }
    };
    static void DescribeFields(SettingsOf<Mono_Trap_AttackLogic_Basic>& fields) {
        fields.Add("startSound", &Settings::startSound);
        fields.Add("sound", &Settings::sound);
        fields.Add("effect", &Settings::effect);
    }
    explicit Mono_Trap_AttackLogic_Basic(const Settings& settings)
        : Mono_Tower_Attack_Logic_UserAnimator(settings.sound),
          startSound_(settings.startSound),
          effect_(settings.effect) {}

    void OnBegin(const OSOInitContext& context) override {
        // The base adds the handler for clip events here. Without it no trigger in the clip would
        // lead to a blow.
        Mono_Tower_Attack_Logic_UserAnimator::OnBegin(context);
        Animation().played.Add(this, &Mono_Trap_AttackLogic_Basic::OnPlayed);
    }

  protected:
    void MasterOnly_OnAttackTrigger() override {
        TargetList struck;
        // Measured from the trap's root, where the effect appears too, and not from the centre of
        // the target search, which may be another node.
        TargetQuery::InCircle(Root().Position(), AttackProperty().AttackRange(), TargetSearch().Filter(), struck);
        TargetQuery::HitAll(struck, AttackProperty().CreateHitInfo());
    }
    void AllClient_OnAttackTrigger() override { FxSpawner::SpawnAtPosition(effect_, Root().Position()); }

  private:
    /// On every peer.
    void OnPlayed(ActorTrigger trigger) {
        if (trigger == ActorTrigger::Attack) FxSpawner::PlaySoundAt(startSound_, Root().Position());
    }

    const std::string startSound_, effect_;
};
REGISTER_ABILITY(Mono_Trap_AttackLogic_Basic);

}  // namespace fg
