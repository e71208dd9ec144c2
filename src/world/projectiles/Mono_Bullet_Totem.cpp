#include "engine/objects/ComponentType.h"
#include "world/projectiles/Bullet.h"

namespace fg {

/// Flies out while it grows, waits there, and comes home; whoever is near it is struck again and again.
class Mono_Bullet_Totem final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) {
        Bullet::DescribeFields(fields);
        fields.Add("moveSpeed", &Mono_Bullet_Totem::moveSpeed_);
        fields.Add("rotateSpeed", &Mono_Bullet_Totem::rotateSpeed_);
        fields.Add("holdTime", &Mono_Bullet_Totem::holdTime_);
        fields.Add("ScaleSize", &Mono_Bullet_Totem::scaleSize_);
    }

  private:
    enum class Leg { Out, Hold, Home };
    static constexpr float kHitInterval = 0.4f;

    void Begin() override {
        leg_ = Leg::Out;
        launchedAt_ = nextHitAt_ = Now();
        Fly(Info().end, Distance() / moveSpeed_);
    }

    void Arrive() override {
        if (leg_ == Leg::Home) return ShowImpact();
        leg_ = leg_ == Leg::Out ? Leg::Hold : Leg::Home;
        if (leg_ == Leg::Hold) {
            Fly(Info().end, holdTime_);
        } else {
            Fly(Info().start, Distance() / moveSpeed_);
        }
    }

    void OnFly(float part) override {
        const double now = Now();
        const float grown = leg_ == Leg::Out ? part : leg_ == Leg::Hold ? 1 : 1 - part;
        GetNode().SetLocalScale(Vec3(glm::mix(1.0f, scaleSize_, grown)));
        GetNode().SetYaw(std::fmod(static_cast<float>(now - launchedAt_) * rotateSpeed_, 360.0f));
        for (; nextHitAt_ <= now; nextHitAt_ += kHitInterval) HitAround(DamageRange(), Info().hit);
    }

    float moveSpeed_ = 2;    ///< tiles a second
    float rotateSpeed_ = 2;  ///< degrees a second
    float holdTime_ = 1.5f;  ///< seconds
    float scaleSize_ = 2;    ///< where it turns back
    Leg leg_ = Leg::Out;
    double launchedAt_ = 0, nextHitAt_ = 0;  ///< by Now
};
REGISTER_COMPONENT(Mono_Bullet_Totem);

}  // namespace fg
