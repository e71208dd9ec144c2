#include "data/meta/FGCommonUtil.h"
#include "data/meta/objects/Properties.h"
#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/combat/AnA_Calculator.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/combat/SideLevels.h"
#include "world/objects/OSOServices.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/terrain/TerrainService.h"
#include "world/towers/TowerAttackCycle_Cp.h"
#include "world/towers/water/RaftLooks.h"
#include "world/towers/water/WaterPanelDrift_Cp.h"
#include "world/units/ActorAnimation.h"
#include "world/units/PhysicMove_Cp.h"

namespace fg {

/// Hooks one enemy on foot and drags him into the water, as long as its attack lasts. Heavy ones and those behind a
/// building are only held back, and a hill or a wood between them saves anybody.
class WaterPanelTrap_Cp final : public TowerAttackCycle_Cp {
  public:
    struct Settings {
        std::string sound;
    };
    static void DescribeFields(SettingsOf<WaterPanelTrap_Cp>& fields) { fields.Add("sound", &Settings::sound); }
    explicit WaterPanelTrap_Cp(const Settings& settings) : sound_(settings.sound) {}

    void OnBegin(const OSOInitContext& context) override {
        TowerAttackCycle_Cp::OnBegin(context);
        drift_ = Host().GetComponent<WaterPanelDrift_Cp>();
        looks_ = Root().Get<RaftLooks>();
    }

  protected:
    /// Rather one who drowns than one who is only held back.
    DamageTarget* FindTarget() override {
        constexpr double kInterval = 0.5;
        if (Clock::Get().Now() < nextSearchAt_) return nullptr;
        nextSearchAt_ = Clock::Get().Now() + kInterval;
        TargetList near;
        TargetQuery::InCircle(Root().Position(), AttackProperty().AttackRange(),
                              {.side = Container().ShiLi_Side(), .flyers = false, .unitsOnly = true}, near);
        DamageTarget* found = nullptr;
        for (DamageTarget* target : near) {
            const auto* body = target->Host().TryGetComponent<PhysicMove_Cp>();
            const std::optional<float> land = body && body->IsPullable() ? LandTo(target->Position()) : std::nullopt;
            if (!land) continue;
            const float speed = SpeedOf(*target);
            if (body->IsSweptAwayBy(speed) && *land <= speed * AttackProperty().AttackDuration()) return target;
            if (!found) found = target;
        }
        return found;
    }

    void OnAttackBegin() override {
        DamageTarget* victim = TargetSearch().GetValidTarget();
        if (!victim) return FinishAttack();
        victim_ = victim;
        drift_->SetAnchored(true);
        looks_->Hold(victim->UniqueID());
        Animation().Play(ActorTrigger::Attack);
        hook_(Root().Position());
    }

    void OnAttack() override {
        DamageTarget* victim = victim_.Get();
        const bool isOver = Clock::Get().Now() > AttackBegunAt() + AttackProperty().AttackDuration();
        if (!victim || victim->IsDead() || isOver || !LandTo(victim->Position())) return FinishAttack();
        constexpr float kBelowCrane = 0.6f;
        Vec3 way = Root().Position() - victim->Position();
        way.y = 0;
        const bool isFar = glm::length(way) > kBelowCrane;
        const Vec3 velocity = isFar ? glm::normalize(way) * SpeedOf(*victim) : Vec3(0);
        victim->Host().TryGetComponent<PhysicMove_Cp>()->Pull(velocity, Host());
    }

    void OnAttackEnd() override {
        victim_ = nullptr;
        drift_->SetAnchored(false);
        looks_->Hold(0);
    }

  private:
    /// Tiles of land between them, without end when a building will hold him; null when hills or trees stand in the
    /// way.
    std::optional<float> LandTo(Vec3 victim) const {
        constexpr float kStep = 0.5f;
        const Vec3 raft = Root().Position();
        if (TargetQuery::IsLineBlocked(victim, raft)) return std::nullopt;
        const auto steps = static_cast<int>(glm::distance(victim, raft) / kStep);
        float land = 0;
        for (int i = 1; i <= steps; ++i) {
            const Vec3 place = glm::mix(victim, raft, static_cast<float>(i) / static_cast<float>(steps + 1));
            const TileInfo* tile = Services().terrain.Grid().TryGetTile(FGCommonUtil::CellKey(place));
            if (!tile) return std::nullopt;
            if (tile->buildingOccupant) land = std::numeric_limits<float>::infinity();
            if (!tile->IsWater() || PathfindingSetup::IsBridged(*tile)) land += kStep;
        }
        return land;
    }

    /// Tiles a second at which he is dragged.
    float SpeedOf(const DamageTarget& victim) const {
        constexpr float kForce = 2.7f, kEndlessForce = 4.1f, kPerForce = 1.5f, kFastest = 4, kLightest = 0.1f;
        const float force = AnA_Calculator::ScaleHookForce(SideLevels::AreActive() ? kEndlessForce : kForce,
                                                           OSO_CP_AnAInfo::Of(Host()).attackLevel,
                                                           OSO_CP_AnAInfo::Of(victim.Host()).defenceLevel);
        const float weight = victim.Host().Property(Properties::kPhysicWeight).value_or(1);
        return std::min(kPerForce * force / std::max(weight, kLightest), kFastest);
    }

    void SoundHook(Vec3 place) { FxSpawner::PlaySoundAt(sound_, place); }

    OSORemote<Vec3> hook_{this, &WaterPanelTrap_Cp::SoundHook};
    const std::string sound_;
    WaterPanelDrift_Cp* drift_ = nullptr;
    RaftLooks* looks_ = nullptr;
    Ref<DamageTarget> victim_;
    double nextSearchAt_ = 0;  ///< game time
};
REGISTER_ABILITY(WaterPanelTrap_Cp);

}  // namespace fg
