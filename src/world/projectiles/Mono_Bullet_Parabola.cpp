#include "engine/objects/ComponentType.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/projectiles/ThrownBullet.h"

namespace fg {

/// Hits whom it was thrown at, or with a `damageRange` everybody around; or something `leaves` it where it lands, and
/// does the harm for a while.
class Mono_Bullet_Parabola final : public ThrownBullet {
  public:
    static void DescribeFields(Fields& fields) {
        ThrownBullet::DescribeFields(fields);
        fields.Add("aimTargetMaxDistance", &Mono_Bullet_Parabola::reach_);
        fields.Add("damageRange", &Mono_Bullet_Parabola::damageRange_);
        fields.Add("leaves", &Mono_Bullet_Parabola::leaves_);
    }

  private:
    void Begin() override { Throw(); }

    void Arrive() override {
        ShowImpact(true);
        if (!leaves_.empty()) {
            BulletInfo info = Info();
            info.resName = leaves_;
            info.start = info.end = GetNode().Position();
            BulletSpawnNetSync::ShootLocal(info);
        } else if (damageRange_ > 0) {
            HitAround(damageRange_, Info().hit);
        } else if (DamageTarget* target = AimedTarget(reach_)) {
            Hit(*target, Info().hit);
        }
    }

    float reach_ = 0.5f;     ///< tiles from where it lands to the target's edge
    float damageRange_ = 0;  ///< tiles
    std::string leaves_;     ///< another projectile
};
REGISTER_COMPONENT(Mono_Bullet_Parabola);

}  // namespace fg
