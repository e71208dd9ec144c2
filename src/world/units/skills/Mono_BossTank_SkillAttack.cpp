/*
 * Fires a row of shots at places scattered round a point. IsCanCast picks an enemy and notes where
 * he stands, OnSkillTrigger loads the salvo, and OnTick sends one shot at a time until shotsLeft_
 * is used up. The salvo hangs on that count and not on the cast, so it may go on after the clip
 * has ended.
 */
#include "core/scene/GameFacade.h"
#include "engine/base/Random.h"
#include "engine/objects/Node.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/units/ActorAnimation.h"
#include "world/units/Unit_AI_ShareData.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Fires a salvo into the sky, which comes down around somebody.
class Mono_BossTank_SkillAttack final : public Mono_Unit_SkillAgent_InstanceAttack {
  public:
    struct Settings : Mono_Unit_SkillAgent_Core::Settings {
        int BulletNum = 5;
        float BulletRandomRadius = 5;  ///< tiles around the target
        float BulletShootGap = 0.1f;   ///< seconds
        float DamagePercent = 0.7f;    ///< of a usual hit, for each
    };
    static void DescribeFields(SettingsOf<Mono_BossTank_SkillAttack>& fields) {
        Mono_Unit_SkillAgent_Core::DescribeFields(fields);
        fields.Add("BulletNum", &Settings::BulletNum);
        fields.Add("BulletRandomRadius", &Settings::BulletRandomRadius);
        fields.Add("BulletShootGap", &Settings::BulletShootGap);
        fields.Add("DamagePercent", &Settings::DamagePercent);
    }
    explicit Mono_BossTank_SkillAttack(const Settings& settings)
        : Mono_Unit_SkillAgent_InstanceAttack(settings), settings_(settings) {}

    // Ticks only while shots are left; in between OnSkillTrigger has to wake it.
    float TickInterval() const override { return shotsLeft_ > 0 ? settings_.BulletShootGap : kNever; }

    void OnTick() override {
        if (shotsLeft_ <= 0 || Host().IsDead()) return;
        --shotsLeft_;
        HitInfo hit = Unit().AttackProperty().CreateHitInfo();
        // Rounded up, so a hit of 25 at 0.7 gives 18, and a small hit doesn't sink to 0.
        hit.damage = static_cast<int>(std::ceil(static_cast<float>(hit.damage) * settings_.DamagePercent));
        const float far = settings_.BulletRandomRadius;
        // Each axis is drawn for itself, which makes a square: with 5 a shot may come down about 7
        // tiles away in a corner.
        const float x = Random::Get().Range(-far, far), z = Random::Get().Range(-far, far);
        GameFacade::Find<BulletSpawnNetSync>()->SendBulletInfo(
            {.resName = "Bullet_BossTank_Skill", .start = NextMuzzle(), .end = goal_ + Vec3(x, 0, z), .hit = hit});
    }

  protected:
    bool IsCanCast() override {
        const TargetFilter enemies{.side = Container().ShiLi_Side(), .flyers = false};
        const DamageTarget* target = TargetQuery::AnyInCircle(Root().Position(), Range(), enemies);
        // The place is kept, not the enemy: whoever walks on during the clip can get out of the
        // salvo.
        if (target) goal_ = target->Position();
        return target;
    }

    void OnSkillTrigger() override {
        shotsLeft_ = settings_.BulletNum;
        Wake();
    }

  private:
    /// The barrels take turns.
    Vec3 NextMuzzle() {
        constexpr const char* kMuzzles[] = {"LeftMuzzle", "Muzzle", "RightMuzzle"};
        // The count runs on from one salvo to the next: after five shots the next one leaves from
        // the right.
        return Animation().PlaceOf(kMuzzles[nextMuzzle_++ % std::size(kMuzzles)]);
    }

    const Settings settings_;
    Vec3 goal_{0};
    int shotsLeft_ = 0;
    size_t nextMuzzle_ = 0;
};
REGISTER_ABILITY(Mono_BossTank_SkillAttack);

}  // namespace fg
