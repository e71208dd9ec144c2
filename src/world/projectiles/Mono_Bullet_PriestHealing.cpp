#include "engine/objects/ComponentType.h"
#include "world/projectiles/Bullet.h"

namespace fg {

/// Brings a friend the buff that heals, and harms the enemies who stand around him.
class Mono_Bullet_PriestHealing final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) {
        Bullet::DescribeFields(fields);
        fields.Add("speed", &Mono_Bullet_PriestHealing::speed_);
    }

  private:
    void Begin() override { Fly(Info().end, Distance() / speed_); }

    void Arrive() override {
        DamageTarget* friendly = AimedTarget(Reach());
        if (!friendly) return FlyPast(speed_);
        ShowImpact();
        HitInfo heal = Info().hit, harm = Info().hit;
        heal.damage = 0;
        harm.carryBuffMetaID = {};
        Hit(*friendly, heal);
        HitAround(DamageRange(), harm);
    }

    float speed_ = 2;  ///< tiles a second
};
REGISTER_COMPONENT(Mono_Bullet_PriestHealing);

}  // namespace fg
