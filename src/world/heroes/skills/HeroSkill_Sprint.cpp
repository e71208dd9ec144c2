#include "data/meta/records/HeroMeta.h"
#include "engine/objects/ComponentType.h"
#include "engine/tween/Tween.h"
#include "world/combat/AnA_Calculator.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/heroes/skills/HeroPath.h"
#include "world/heroes/skills/HeroSkill.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/projectiles/Bullet.h"
#include "world/terrain/TerrainService.h"
#include "world/units/PhysicMove_Cp.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {
namespace {

constexpr float kSprintSpeed = 20;  // tiles a second

}  // namespace

/// Charges in a line and throws aside whoever stands in it.
class HeroSkill_Sprint final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta&, Vec3 place) const override {
        return {.shot = kShot, .to = place * 1.3f, .runsAlong = true, .fallAfter = 0.15f};
    }
    float WindUp() const override { return 0; }

    void Release(const HeroSkillUse& use) const override {
        const Vec3 end = EndOf(use);
        auto* mover = use.hero.GetComponent<UnitPathMove_Cp>();
        mover->DisablePathAgents();
        Tweens::MoveInWorld(use.hero.Root(), end, glm::distance(use.Start(), end) / kSprintSpeed)
            .OnDone(mover, &UnitPathMove_Cp::EnablePathAgents);
        use.Shoot(kShot, use.Start(), end, use.MakeHit());
    }
    float Hold(const HeroSkillUse& use) const override { return glm::distance(use.Start(), EndOf(use)) / kSprintSpeed; }

    static Vec3 EndOf(const HeroSkillUse& use) {
        return StraightWayEnd(use.hero.Services().terrain.Grid(), use.Start(), use.place,
                              glm::distance(use.Start(), use.place), /*isFlown*/ false);
    }

    static constexpr const char* kShot = "Bullet_HeroSkill_Sprint";
};
REGISTER_KIND(HeroSkill, HeroSkill_Sprint, "HeroSkill_Sprint");

/// Runs with the hero and throws up and forwards whom he meets of those who stood in his way or beside him when he
/// began.
class Mono_Bullet_HeroSkill_Sprint final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) {
        Bullet::DescribeFields(fields);
        fields.Add("PhysicHitRange", &Mono_Bullet_HeroSkill_Sprint::reach_);
    }

  private:
    void Begin() override {
        constexpr float kBeside = 1;  // tile: he may begin in the middle of a crowd
        ShowImpact();
        TargetList inWay;
        if (IsHost())
            TargetQuery::OnWay(Info().start, Info().end, 2 * reach_,
                               {.relation = TargetFilter::Relation::Anybody,
                                .unitsOnly = true,
                                .exceptUniqueID = Info().hit.attackerUniqueID},
                               inWay, kBeside);
        inWay_.assign(inWay.begin(), inWay.end());
        Fly(Info().end, Distance() / kSprintSpeed);
    }
    void OnFly(float) override { Push(); }
    void Arrive() override { Push(); }

    void Push() const {
        const Vec3 forward = Distance() > 0 ? (Info().end - Info().start) / Distance() : Vec3(0);
        const Vec3 way = glm::normalize(forward * 0.65f + Vec3(0, 1, 0));
        for (const Ref<DamageTarget>& target : inWay_) {
            const bool isMet =
                target && target->IsAttackable_Regular() && target->DistanceFrom(GetNode().Position()) < reach_;
            if (!isMet) continue;
            auto* body = target->Host().TryGetComponent<PhysicMove_Cp>();
            const float defence = OSO_CP_AnAInfo::Of(target->Host()).defenceLevel;
            const float force = AnA_Calculator::ScaleForce(Info().hit.ext[0], Info().hit.attackLevel, defence);
            if (body) body->AddInstantForce(way * force, Info().hit.attackerInfluenceID.Text());
        }
    }

    float reach_ = 1.2f;  ///< tiles
    std::vector<Ref<DamageTarget>> inWay_;
};
REGISTER_COMPONENT(Mono_Bullet_HeroSkill_Sprint);

}  // namespace fg
