#include "engine/objects/ComponentType.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/projectiles/ThrownBullet.h"

namespace fg {

/// Hits whom it was thrown at, or with a `damageRange` everybody around; or it leaves something where it lands that
/// does the harm for a while.
class Mono_Bullet_Parabola final : public ThrownBullet {
  public:
    static void DescribeFields(Fields& fields) {
        ThrownBullet::DescribeFields(fields);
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
        } else if (DamageRange() > 0) {
            HitAround(DamageRange(), Info().hit);
        } else if (DamageTarget* target = AimedTarget(Reach())) {
            Hit(*target, Info().hit);
        }
    }

    std::string leaves_;  ///< another projectile; empty for none
};
REGISTER_COMPONENT(Mono_Bullet_Parabola);

}  // namespace fg
