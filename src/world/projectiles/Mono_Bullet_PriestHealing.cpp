#include "engine/objects/ComponentType.h"
#include "world/projectiles/Bullet.h"

namespace fg {

/// Brings a friend the buff that heals, and harms the enemies who stand around him.
class Mono_Bullet_PriestHealing final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) {
        Bullet::DescribeFields(fields);
        fields.Add("speed", &Mono_Bullet_PriestHealing::speed_);
        fields.Add("aimTargetMaxDistance", &Mono_Bullet_PriestHealing::reach_);
        fields.Add("damageRange", &Mono_Bullet_PriestHealing::damageRange_);
    }

  private:
    void Begin() override { Fly(Info().end, Distance() / speed_); }

    void Arrive() override {
        DamageTarget* friendly = AimedTarget(reach_);
        if (!friendly) return FlyPast(speed_);
        ShowImpact();
        HitInfo heal = Info().hit, harm = Info().hit;
        heal.damage = 0;
        harm.carryBuffMetaID = {};
        Hit(*friendly, heal);
        HitAround(damageRange_, harm);
    }

    float speed_ = 2;        ///< tiles a second
    float reach_ = 0.5f;     ///< tiles from where it arrives to the friend's edge
    float damageRange_ = 0;  ///< tiles
};
REGISTER_COMPONENT(Mono_Bullet_PriestHealing);

}  // namespace fg
