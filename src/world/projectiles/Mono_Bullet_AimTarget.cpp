#include "engine/objects/ComponentType.h"
#include "world/projectiles/Bullet.h"

namespace fg {

/// Arrows, bolts and balls: straight to where the target was when they were shot. Then they hit him if he is still
/// near, or with a `damageRange` everybody around; those that miss fly on a bit.
class Mono_Bullet_AimTarget final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) {
        Bullet::DescribeFields(fields);
        fields.Add("speed", &Mono_Bullet_AimTarget::speed_);
    }

  private:
    void Begin() override { Fly(Info().end, Distance() / speed_); }

    void Arrive() override {
        if (DamageRange() > 0) {
            ShowImpact();
            HitAround(DamageRange(), Info().hit);
        } else if (DamageTarget* target = AimedTarget(Reach())) {
            ShowImpact();
            Hit(*target, Info().hit);
        } else if (IsPreview()) {
            ShowImpact();
        } else {
            FlyPast(speed_);
        }
    }

    float speed_ = 2;  ///< tiles a second
};
REGISTER_COMPONENT(Mono_Bullet_AimTarget);

}  // namespace fg
