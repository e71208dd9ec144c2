#include "core/scene/GameFacade.h"
#include "render/FxSpawner.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/towers/attacks/Mono_Tower_Attack_Logic_UserAnimator.h"
#include "world/units/ActorAnimation.h"

namespace fg {

/// Shoots once an attack:
///
///     Tower_Archer use=objects/Tower
///         + Mono_Tower_AttackLogic_Basic shot=Arrow sound=Audio_Attack_Tower_Archer
class Mono_Tower_AttackLogic_Basic final : public Mono_Tower_Attack_Logic_UserAnimator {
  public:
    struct Settings {
        std::string shot;  ///< its projectile
        std::string sound;
        std::string flash;        ///< the effect at the muzzle
        bool isAtGround = false;  ///< aims at the feet, not at the heart
    };
    static void DescribeFields(SettingsOf<Mono_Tower_AttackLogic_Basic>& fields) {
        fields.Add("shot", &Settings::shot);
        fields.Add("sound", &Settings::sound);
        fields.Add("flash", &Settings::flash);
        fields.Add("isAtGround", &Settings::isAtGround);
    }
    explicit Mono_Tower_AttackLogic_Basic(const Settings& settings)
        : Mono_Tower_Attack_Logic_UserAnimator(settings.sound),
          shot_(settings.shot),
          flash_(settings.flash),
          isAtGround_(settings.isAtGround) {}

  protected:
    void MasterOnly_OnAttackTrigger() override {
        DamageTarget* target = TargetSearch().GetValidTarget();
        if (!target) return TargetSearch().SearchNow();
        GameFacade::Find<BulletSpawnNetSync>()->SendBulletInfo(
            {.resName = shot_,
             .start = Muzzle(),
             .end = isAtGround_ ? target->Position() : target->HitPos(),
             .aimTargetUniqueID = target->UniqueID(),
             .hit = AttackProperty().CreateHitInfo()});
    }

    void AllClient_OnAttackTrigger() override {
        if (!flash_.empty()) FxSpawner::SpawnAtPosition(flash_, Muzzle());
    }

  private:
    Vec3 Muzzle() const { return Animation().PlaceOf("Muzzle"); }

    Name shot_;
    std::string flash_;
    bool isAtGround_;
};
REGISTER_ABILITY(Mono_Tower_AttackLogic_Basic);

}  // namespace fg
