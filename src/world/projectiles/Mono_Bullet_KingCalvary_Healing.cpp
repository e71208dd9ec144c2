#include <glm/gtx/spline.hpp>
#include <random>

#include "engine/objects/ComponentType.h"
#include "world/projectiles/Bullet.h"

namespace fg {

/// Life that goes home to the king: past him, round a bend, and into him, wherever he has gone meanwhile.
class Mono_Bullet_KingCalvary_Healing final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) { Bullet::DescribeFields(fields); }

  private:
    void Begin() override {
        // Of its own: each peer sees another bend
        std::minstd_rand random(static_cast<uint32_t>(Info().aimTargetUniqueID) +
                                static_cast<uint32_t>(std::abs(Info().start.x * 1000)));
        const auto chance = [&](float low, float high) {
            return std::uniform_real_distribution<float>(low, high)(random);
        };
        const float distance = Distance();
        const Vec3 direction = distance > 0 ? (Info().end - Info().start) / distance : Vec3(0);
        const Quat aside = glm::angleAxis(glm::radians(chance(-15, 15)), Vec3(0, 1, 0));
        bend_ = Info().start + aside * direction * (distance + chance(2, 4));
        Fly(Info().end, chance(0.9f, 2));
    }

    /// Through start, bend and end.
    Vec3 PlaceAt(float part) const override {
        const Vec3 start = Info().start, end = Info().end;
        const float toBend = glm::distance(start, bend_), home = glm::distance(bend_, end);
        const float share = toBend / std::max(toBend + home, 0.001f);
        if (part < share) return glm::catmullRom(start, start, bend_, end, part / share);
        return glm::catmullRom(start, bend_, end, end, (part - share) / (1 - share));
    }

    void Arrive() override {
        ShowImpact();
        DamageTarget* king = AimedTarget(std::numeric_limits<float>::max());
        if (!king) return;
        HitInfo heal = Info().hit;
        heal.damage = 0;
        heal.attackerUniqueID = king->UniqueID();
        heal.attackerInfluenceID = king->ShiLi_String();
        Hit(*king, heal);
    }

    Vec3 bend_{0};
};
REGISTER_COMPONENT(Mono_Bullet_KingCalvary_Healing);

}  // namespace fg
