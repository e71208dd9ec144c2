/*
 * Does a whole attack in a single step, without waiting for a clip: it takes the valid target,
 * ends the attack, sends the place aimed at through a remote call to Show, and fires the
 * projectile. Show does what is seen and heard, and the hit goes its own way through TowerShot.
 */
#include "engine/model/Animator.h"
#include "render/FxSpawner.h"
#include "world/combat/DamageTarget.h"
#include "world/towers/TowerAttackCycle_Cp.h"
#include "world/towers/TowerDeck.h"
#include "world/towers/TowerShot.h"
#include "world/units/ActorAnimation.h"

namespace fg {

/// Nobody works it: as soon as it has a target it faces him and shoots, and its model only kicks.
class Mono_Tower_NoAnimator_Attack final : public TowerAttackCycle_Cp {
  public:
    struct Settings : TowerShot {
        bool isResetAimTarget = false;  ///< looks for somebody else after each shot
    };
    static void DescribeFields(SettingsOf<Mono_Tower_NoAnimator_Attack>& fields) {
        TowerShot::DescribeFields(fields);
        fields.Add("isResetAimTarget", &Settings::isResetAimTarget);
    }
    explicit Mono_Tower_NoAnimator_Attack(const Settings& settings) : settings_(settings) {}

  protected:
    void OnAttackBegin() override {
        const DamageTarget* target = TargetSearch().GetValidTarget();
        // Stands before the early return, so that an attack without a target ends as well.
        FinishAttack();
        if (!target) return;
        show_(target->HitPos());
        settings_.Fire(AttackProperty(), Animation().PlaceOf(TowerShot::kMuzzle), *target);
        // The search gives anyone in range, so it may come back with the same target.
        if (settings_.isResetAimTarget) TargetSearch().SearchNow();
    }

  private:
    /// On every peer.
    void Show(Vec3 target) {
        if (auto* deck = Root().Get<TowerDeck>()) deck->Face(target);
        // Gathered at each shot, so no pointers to animators are kept between shots.
        std::vector<Animator*> animators;
        Root().Collect(animators);
        for (Animator* animator : animators) animator->Play("Trigger_Attack");
        FxSpawner::PlaySoundAt(settings_.sound, Root().Position());
        FxSpawner::SpawnAtTransform(settings_.flash, Animation().TransformOf(TowerShot::kMuzzle));
    }

    const Settings settings_;
    OSORemote<Vec3> show_{this, &Mono_Tower_NoAnimator_Attack::Show};
};
REGISTER_ABILITY(Mono_Tower_NoAnimator_Attack);

}  // namespace fg
