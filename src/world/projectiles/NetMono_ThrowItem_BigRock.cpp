#include "core/scene/GameSystem.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/objects/ComponentType.h"
#include "net/Announced.h"
#include "render/FxSpawner.h"
#include "world/combat/AnA_Calculator.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/projectiles/Bullet.h"
#include "world/terrain/TerrainService.h"

namespace fg {

/// The strength of a rock is spent.
struct RockBurst {
    Vec3 place{0};
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(place);
    }
};

/// Guests' rocks roll on until the host tells that they have burst.
class RockBursts final : public GameSystem {
  public:
    void Tell(Vec3 place) const {
        if (burst_.HasOthers()) burst_.TellOthers({place});
    }

  private:
    void Hear(const RockBurst& burst);

    Announced<RockBurst> burst_{this, &RockBursts::Hear};
};
REGISTER_SYSTEM(RockBursts);

/// Rolls down from its hill and straight on over everybody but flyers. Whom it crushes takes his life off its strength,
/// which is the damage of its hit; without any it bursts, as it does at trees, hills and the end of the map, and at
/// another rock, which bursts too. Water swallows it. Whom it meets is the host's to say, and so is when that ends it.
class NetMono_ThrowItem_BigRock final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) {
        Bullet::DescribeFields(fields);
        fields.Add("MoveSpeed", &NetMono_ThrowItem_BigRock::moveSpeed_);
        fields.Add("RotateSpeed", &NetMono_ThrowItem_BigRock::rotateSpeed_);
        fields.Add("width", &NetMono_ThrowItem_BigRock::width_);
    }

    /// The nearest of those that roll towards this place or over it.
    static void BurstAt(Vec3 place) {
        constexpr float kFarthest = 20;  // that a guest's copy is behind, whose program has stood still for a moment
        NetMono_ThrowItem_BigRock* nearest = nullptr;
        float distance = kFarthest;
        for (const Ref<NetMono_ThrowItem_BigRock>& rock : all_) {
            if (!rock || rock->strength_ <= 0 || !rock->IsInLineWith(place)) continue;
            const float other = glm::distance(rock->GetNode().Position(), place);
            if (other >= distance) continue;
            nearest = rock.Get();
            distance = other;
        }
        if (!nearest) return;
        nearest->GetNode().SetPosition(place);
        nearest->Burst();
        nearest->Land();
    }

  private:
    enum class Way { OffHill, Rolling, Sinking, Drowned };

    void Begin() override {
        way_ = Way::OffHill;
        strength_ = IsHost() ? Info().hit.damage : 1;
        forward_ = GetNode().Forward();
        forward_ = glm::normalize(Vec3(forward_.x, 0, forward_.z));
        angle_ = 0;
        std::erase_if(all_, [](const auto& rock) { return !rock; });
        all_.emplace_back(this);
        Roll();
    }

    void Roll() {
        constexpr float kLeg = 0.35f;  // seconds; then it looks where it is
        Vec3 next = GetNode().Position() + forward_ * moveSpeed_ * kLeg;
        const TileInfo* tile = TileAt(next);
        next.y = way_ == Way::OffHill && tile && tile->IsHill() ? kHillHeight : 0;
        Fly(next, kLeg);
    }

    void OnFly(float part) override {
        if (way_ > Way::Rolling) return;
        const float turned = angle_ + part * glm::distance(LegStart(), LegEnd()) * rotateSpeed_;
        if (Node* model = GetNode().Find("Model")) model->SetLocalRotation(glm::angleAxis(turned, Vec3(1, 0, 0)));
    }

    void Arrive() override {
        angle_ += glm::distance(LegStart(), LegEnd()) * rotateSpeed_;
        if (way_ >= Way::Sinking) return Sink();
        const TileInfo* tile = TileAt(GetNode().Position());
        if (!tile || tile->IsTree() || (way_ == Way::Rolling && tile->IsHill())) return Burst();
        if (tile->IsWater()) return Sink();
        if (!tile->IsHill()) way_ = Way::Rolling;
        if (IsHost()) Crush();
        if (strength_ > 0) return Roll();
        if (const auto* guests = GameFacade::Find<RockBursts>()) guests->Tell(GetNode().Position());
        Burst();
    }

    bool IsInLineWith(Vec3 place) const {
        constexpr float kBeside = 0.5f;
        const Vec3 way = place - GetNode().Position();
        return std::abs(way.x * forward_.z - way.z * forward_.x) < kBeside;
    }

    void Burst() {
        strength_ = 0;
        ShowImpact();
    }

    /// Rocks that meet lose all their strength; the other one bursts at the end of its leg.
    void MeetRocks() {
        for (const Ref<NetMono_ThrowItem_BigRock>& other : all_) {
            if (!other || other == this || other->strength_ < 1 || other->way_ >= Way::Sinking) continue;
            if (glm::distance(other->GetNode().Position(), GetNode().Position()) < width_)
                strength_ = other->strength_ = 0;
        }
    }

    void Sink() {
        constexpr float kDeep = 2.5f, kSeconds = 0.28f;
        if (way_ == Way::Drowned) return;
        const Vec3 place = GetNode().Position();
        if (way_ == Way::Sinking) FxSpawner::Splash(place);
        way_ = way_ == Way::Sinking ? Way::Drowned : Way::Sinking;
        Fly(place - Vec3(0, kDeep, 0), kSeconds);
    }

    void Crush() {
        constexpr int kBossShare = 4;
        TargetList met;
        TargetQuery::OnWay(LegStart(), GetNode().Position(), width_,
                           {.relation = TargetFilter::Relation::Anybody,
                            .flyers = false,
                            .exceptUniqueID = Info().hit.attackerUniqueID},
                           met);
        for (DamageTarget* target : met) {
            if (strength_ < 1) return;
            const int life = target->Blood() ? target->Blood()->NowBlood() : 0;
            const bool isBoss = target->IsUnit() && target->OSO_Type().unitInfo.unitType == Enum_UnitType::Boss;
            HitInfo hit = Info().hit;
            hit.damage = std::min(isBoss ? strength_ / kBossShare : strength_, life);
            hit.attackType = AttackKind::None;
            const float defence = OSO_CP_AnAInfo::Of(target->Host()).defenceLevel;
            strength_ = std::max(strength_ - AnA_Calculator::ScaleRockDamage(life, hit.attackLevel, defence), 0);
            Hit(*target, hit);
        }
        MeetRocks();
    }

    static const TileInfo* TileAt(Vec3 place) {
        return GameFacade::Find<TerrainService>()->Grid().TryGetTile(FGCommonUtil::CellKey(place));
    }

    static inline std::vector<Ref<NetMono_ThrowItem_BigRock>> all_;

    float moveSpeed_ = 5;    ///< tiles a second
    float rotateSpeed_ = 1;  ///< radians a tile
    float width_ = 1.4f;     ///< tiles
    Way way_ = Way::OffHill;
    int strength_ = 0;  ///< on guests, 1 as long as it rolls
    Vec3 forward_{0, 0, 1};
    float angle_ = 0;
};
REGISTER_COMPONENT(NetMono_ThrowItem_BigRock);

void RockBursts::Hear(const RockBurst& burst) {
    NetMono_ThrowItem_BigRock::BurstAt(burst.place);
}

}  // namespace fg
