/*
 * Sends a bullet towards the target when the attack clip triggers. Hit does the part that counts:
 * it checks for a dodge and hands BulletSpawnNetSync the start, the end, the target's ID and the
 * damage. ShowHit spawns the flash separately, from the clip event, so it is seen even when Hit
 * sends nothing. Both start from the model part named in the settings.
 */
#include "core/scene/GameFacade.h"
#include "render/FxSpawner.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/units/ActorAnimation.h"
#include "world/units/attacks/Mono_Unit_AttackAgent_Core.h"

namespace fg {

/// Shoots at somebody:
///
///     Goblin_Bolt use=objects/Actor
///         + Mono_Unit_AttackAgent_Range_Shoot_AimTarget shot=Bolt from=Muzzle
class Mono_Unit_AttackAgent_Range_Shoot_AimTarget final : public Mono_Unit_AttackAgent_Core {
  public:
    struct Settings {
        std::string shot = "Arrow";  ///< in assets/templates/projectiles/
        std::string from;            ///< the part of its model where it starts
        std::string flash;           ///< the effect that is seen there
        AttackShow Show() const { return {.shot = shot, .from = from, .flash = flash}; }
    };
    static void DescribeFields(SettingsOf<Mono_Unit_AttackAgent_Range_Shoot_AimTarget>& fields) {
        fields.Add("shot", &Settings::shot);
        fields.Add("from", &Settings::from);
        fields.Add("flash", &Settings::flash);
    }
    explicit Mono_Unit_AttackAgent_Range_Shoot_AimTarget(const Settings& settings) : settings_(settings) {}

  protected:
    void Hit(DamageTarget& target) override {
        if (HasDodged(target)) return;
        // The damage is made up here, at launch, so the bullet carries the attack values of this
        // moment. The end is where the target is now; its ID goes along to tell whom the shot is
        // meant for.
        GameFacade::Find<BulletSpawnNetSync>()->SendBulletInfo({.resName = settings_.shot,
                                                                .start = Animation().PlaceOf(settings_.from),
                                                                .end = target.HitPos(),
                                                                .aimTargetUniqueID = target.UniqueID(),
                                                                .hit = CreateHitInfo()});
    }
    void ShowHit() override { FxSpawner::SpawnAtTransform(settings_.flash, Animation().TransformOf(settings_.from)); }

  private:
    Settings settings_;
};
REGISTER_ABILITY(Mono_Unit_AttackAgent_Range_Shoot_AimTarget);

}  // namespace fg
