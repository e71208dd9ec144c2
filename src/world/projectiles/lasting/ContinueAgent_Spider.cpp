#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "world/projectiles/Bullet.h"

namespace fg {

/// A web on the ground: units that walk into it get its buff again and again, the undead excepted.
class ContinueAgent_Spider final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) { Bullet::DescribeFields(fields); }

  private:
    static constexpr float kRadius = 2, kInterval = 0.4f;

    void Begin() override {
        nextHitAt_ = Clock::Get().Now();
        GetNode().SetPosition({Info().end.x, kHeight, Info().end.z});
        GetNode().SetLocalEuler({0, 0, 0});
        Fly(GetNode().Position(), Info().duration);
    }

    void OnFly(float) override {
        for (; nextHitAt_ <= Clock::Get().Now(); nextHitAt_ += kInterval) Entangle();
    }

    void Entangle() const {
        const HitInfo& hit = Info().hit;
        if (!IsHost() || hit.attackerInfluenceID.IsEmpty()) return;
        TargetList caught;
        TargetQuery::InCircle(
            GetNode().Position(), kRadius,
            {.influence = hit.attackerInfluenceID.Hash(), .flyers = false, .undead = false, .unitsOnly = true}, caught);
        TargetQuery::HitAll(caught, {.attackerUniqueID = hit.attackerUniqueID,
                                     .attackerInfluenceID = hit.attackerInfluenceID,
                                     .carryBuffMetaID = hit.carryBuffMetaID});
    }

    void Arrive() override {}

    static constexpr float kHeight = 0.1f;
    double nextHitAt_ = 0;  ///< game time
};
REGISTER_COMPONENT(ContinueAgent_Spider);

}  // namespace fg
