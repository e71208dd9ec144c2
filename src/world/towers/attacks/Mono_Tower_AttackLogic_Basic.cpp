/*
 * Fires one projectile at the kept target whenever the attack clip triggers a blow, and shows the
 * flash at the muzzle. Pace and sound come from the base class, which is handed the sound's name,
 * while TowerShot does the firing.
 */
#include "render/FxSpawner.h"
#include "world/towers/TowerShot.h"
#include "world/towers/attacks/Mono_Tower_Attack_Logic_UserAnimator.h"
#include "world/units/ActorAnimation.h"

namespace fg {

/// Shoots once an attack:
///
///     Tower_Archer use=objects/Tower
///         + Mono_Tower_AttackLogic_Basic shot=Arrow sound=Audio_Attack_Tower_Archer
class Mono_Tower_AttackLogic_Basic final : public Mono_Tower_Attack_Logic_UserAnimator {
  public:
    using Settings = TowerShot;
    static void DescribeFields(SettingsOf<Mono_Tower_AttackLogic_Basic>& fields) { TowerShot::DescribeFields(fields); }
    explicit Mono_Tower_AttackLogic_Basic(const Settings& settings)
        : Mono_Tower_Attack_Logic_UserAnimator(settings.sound), shot_(settings) {}

  protected:
    void MasterOnly_OnAttackTrigger() override {
        const DamageTarget* target = TargetSearch().GetValidTarget();
        // The kept target no longer fits, so this blow sends nothing and is spent on a search,
        // from which the next one may profit.
        if (!target) return TargetSearch().SearchNow();
        shot_.Fire(AttackProperty(), Animation().PlaceOf(TowerShot::kMuzzle), *target);
    }

    void AllClient_OnAttackTrigger() override {
        FxSpawner::SpawnAtTransform(shot_.flash, Animation().TransformOf(TowerShot::kMuzzle));
    }

  private:
    const TowerShot shot_;
};
REGISTER_ABILITY(Mono_Tower_AttackLogic_Basic);

}  // namespace fg
