#include "engine/objects/ComponentType.h"
#include "engine/render/GroundShape.h"
#include "world/projectiles/Bullet.h"
#include "world/projectiles/BulletSpawnNetSync.h"

namespace fg {

/// Lies on the ground for the shot's duration: a web, a rain of arrows, withered land. Whoever is hostile and stands in
/// it gets the shot's hit again and again.
class Mono_Bullet_ContinueAgent final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) {
        Bullet::DescribeFields(fields);
        fields.Add("interval", &Mono_Bullet_ContinueAgent::interval_);
        fields.Add("radius", &Mono_Bullet_ContinueAgent::radius_);
        fields.Add("flyers", &Mono_Bullet_ContinueAgent::flyers_);
        fields.Add("undead", &Mono_Bullet_ContinueAgent::undead_);
        fields.Add("unitsOnly", &Mono_Bullet_ContinueAgent::unitsOnly_);
        fields.Add("hurts", &Mono_Bullet_ContinueAgent::hurts_);
        fields.Add("drops", &Mono_Bullet_ContinueAgent::drops_);
    }

    void On_RootGo_FirstInitialize() override {
        Bullet::On_RootGo_FirstInitialize();
        GetNode().Collect(rings_);
    }

  private:
    void Begin() override {
        constexpr float kHeight = 0.1f;
        nextHitAt_ = Now();
        GetNode().SetPosition({Info().end.x, kHeight, Info().end.z});
        GetNode().SetLocalEuler({0, 0, 0});
        for (GroundShape* ring : rings_) ring->SetRadius(Radius());
        ShowImpact();
        until_ = nextHitAt_ + Info().duration;
        Fly(GetNode().Position(), Info().duration);
    }

    void OnFly(float) override { HitUntil(Now()); }

    void HitUntil(double now) {
        for (; nextHitAt_ <= now; nextHitAt_ += interval_) {
            HitInside();
            if (!drops_.empty()) Drop();
        }
    }

    /// Only for the eye, all over the circle.
    void Drop() {
        constexpr int kAtOnce = 7;
        constexpr float kTurn = 2.4f, kStep = 0.618f, kHigh = 9, kAside = 1.5f;
        for (int i = 0; i < kAtOnce; ++i) {
            const auto number = static_cast<float>(++dropped_);
            const float angle = number * kTurn, distance = Radius() * std::sqrt(std::fmod(number * kStep, 1.0f));
            const Vec3 end = GetNode().Position() + Vec3(std::sin(angle), 0, std::cos(angle)) * distance;
            BulletSpawnNetSync::ShootLocal({.resName = drops_, .start = end + Vec3(kAside, kHigh, kAside), .end = end});
        }
    }

    void HitInside() const {
        HitInfo hit = Info().hit;
        if (!hurts_) hit.damage = 0;
        if (!IsHost() || hit.attackerInfluenceID.IsEmpty()) return;
        TargetList inside;
        TargetQuery::InCircle(
            GetNode().Position(), Radius(),
            {.side = hit.AttackerSide(), .flyers = flyers_, .undead = undead_, .unitsOnly = unitsOnly_}, inside);
        TargetQuery::HitAll(inside, hit);
    }

    void Arrive() override { HitUntil(until_); }
    float Radius() const { return radius_ > 0 ? radius_ : Info().hit.ext[0]; }

    float interval_ = 0.5f;  ///< seconds
    float radius_ = 0;       ///< tiles; 0: the first of the hit's own numbers
    bool flyers_ = true, undead_ = true, unitsOnly_ = false;
    bool hurts_ = true;  ///< else only its buff counts
    std::string drops_;  ///< projectiles that fall on it all the time
    std::vector<GroundShape*> rings_;
    int dropped_ = 0;
    double nextHitAt_ = 0, until_ = 0;  ///< by Now
};
REGISTER_COMPONENT(Mono_Bullet_ContinueAgent);

}  // namespace fg
