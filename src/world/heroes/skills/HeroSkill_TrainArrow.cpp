#include "data/meta/records/HeroMeta.h"
#include "engine/objects/ComponentType.h"
#include "world/heroes/skills/HeroPath.h"
#include "world/heroes/skills/HeroSkill.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/projectiles/Bullet.h"
#include "world/terrain/TerrainService.h"

namespace fg {

/// An arrow as heavy as a train, through everybody in its way.
class HeroSkill_TrainArrow final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta&, Vec3 place) const override {
        return {.shot = kShot, .from = kAboveGround, .to = place * 2.0f + kAboveGround, .fallAfter = 0.2f};
    }
    void Release(const HeroSkillUse& use) const override {
        HitInfo hit = use.MakeHit();
        hit.damage = static_cast<int>(use.level.extFloats[0]);
        const Vec3 end = StraightWayEnd(use.hero.Services().terrain.Grid(), use.Start(), use.place, use.level.range,
                                        /*isFlown*/ true);
        use.Shoot(kShot, use.Start() + kAboveGround, end + kAboveGround, hit);
    }

    static constexpr const char* kShot = "Bullet_HeroSkill_TrainArrow";
    static constexpr Vec3 kAboveGround{0, 0.1f, 0};
};
REGISTER_KIND(HeroSkill, HeroSkill_TrainArrow, "HeroSkill_TrainArrow");

/// Hits once, as it passes, everybody on the ground who stood in its way when it was shot.
class Mono_Bullet_HeroSkill_TrainArrow final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) {
        Bullet::DescribeFields(fields);
        fields.Add("MoveSpeed", &Mono_Bullet_HeroSkill_TrainArrow::moveSpeed_);
        fields.Add("PhysicHitRange", &Mono_Bullet_HeroSkill_TrainArrow::width_);
    }

  private:
    void Begin() override {
        waiting_.clear();
        if (IsHost()) {
            TargetList inWay;
            TargetQuery::OnWay(Info().start, Info().end, width_, {.side = Info().hit.AttackerSide(), .flyers = false},
                               inWay);
            waiting_.assign(inWay.begin(), inWay.end());
        }
        Fly(Info().end, Distance() / moveSpeed_);
    }

    void OnFly(float) override { HitWithin(width_); }

    void Arrive() override {
        HitWithin(INFINITY);
        ShowImpact();
    }

    void HitWithin(float reach) {
        for (Ref<DamageTarget>& target : waiting_) {
            if (!target || target->DistanceFrom(GetNode().Position()) > reach) continue;
            DamageTarget& passed = *target;
            target = nullptr;
            Hit(passed, Info().hit);
        }
    }

    float moveSpeed_ = 20;  ///< tiles a second
    float width_ = 1.2f;    ///< tiles
    std::vector<Ref<DamageTarget>> waiting_;
};
REGISTER_COMPONENT(Mono_Bullet_HeroSkill_TrainArrow);

}  // namespace fg
