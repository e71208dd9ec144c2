#include "engine/objects/ComponentType.h"
#include "world/projectiles/Bullet.h"
#include "world/projectiles/BulletSpawnNetSync.h"

namespace fg {

/// What is thrown or fired high: the farther, the higher. It tumbles on its way, and hits whom it was aimed at, or with
/// a `damageRange` everybody around; or something `leaves` it where it lands, and does the harm for a while.
class Mono_Bullet_Parabola final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) {
        Bullet::DescribeFields(fields);
        fields.Add("moveSpeed", &Mono_Bullet_Parabola::moveSpeed_);
        fields.Add("rotateSpeed", &Mono_Bullet_Parabola::rotateSpeed_);
        fields.Add("MaxHighDistance", &Mono_Bullet_Parabola::highPerTile_);
        fields.Add("aimTargetMaxDistance", &Mono_Bullet_Parabola::reach_);
        fields.Add("damageRange", &Mono_Bullet_Parabola::damageRange_);
        fields.Add("leaves", &Mono_Bullet_Parabola::leaves_);
    }

  private:
    static constexpr float kShortest = 1;  ///< tiles; what is nearer is hit at once

    void Begin() override {
        const float distance = Distance();
        if (distance < kShortest) return;
        const float seconds = distance / moveSpeed_;
        Fly(Info().end, seconds, distance * highPerTile_);
        facing_ = GetNode().LocalRotation();
        turns_ = rotateSpeed_ > 0 ? std::ceil(seconds * rotateSpeed_ / 360) : 0;
    }

    void OnFly(float part) override {
        if (turns_ <= 0) return;
        const float angle = part * turns_ * 2 * std::numbers::pi_v<float>;
        GetNode().SetLocalRotation(facing_ * glm::angleAxis(angle, Vec3(1, 0, 0)));
    }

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

    float moveSpeed_ = 4;      ///< tiles a second, along the ground
    float rotateSpeed_ = 500;  ///< degrees a second; it arrives after whole turns
    float highPerTile_ = 0.18f;
    float reach_ = 0.5f;     ///< tiles from where it lands to the target's edge
    float damageRange_ = 0;  ///< tiles
    std::string leaves_;     ///< another projectile
    Quat facing_{1, 0, 0, 0};
    float turns_ = 0;
};
REGISTER_COMPONENT(Mono_Bullet_Parabola);

}  // namespace fg
