#pragma once
#include <map>

#include "data/schema/OSOInitDTO.h"
#include "world/units/Unit_AI_Target.h"

namespace fg {

class ActorAnimation;
class IUnitSkill;
class Mono_Unit_AttackAgent_Core;
class OSO_CP_AttackProperty;
class UnitPathMove_Cp;

/// For what a unit keeps a target. Scripts, skills and buildings give orders by setting one; saves know the numbers.
enum class TargetSlot : int32_t {
    InAttackRange = 1,
    InView = 2,
    FleePoint = 3,
    GuardPoint = 4,
    NearGuardPoint = 5,
    BlockBox = 6,      ///< to break through
    Tracked = 7,       ///< whom it accompanies
    MarchGoal = 8,     ///< of its attack order
    Attractor = 9,     ///< the decoy that has drawn it
    Wall = 10,         ///< in its reach
    HeldUpAt = 11,     ///< where a wall last did that
    PlayerPoint = 20,  ///< where its player wants it
    PlayerTarget = 21  ///< whom its player or a script wants attacked
};

/// All that a unit's mind knows. Only on the peer that decides for the unit:
///
///     unit.TryGetComponent<Unit_AI_ShareData>()->GetTarget(TargetSlot::GuardPoint).SetPosition(flag);
class Unit_AI_ShareData final : public OSOComponent, public IOnBeatenListener {
  public:
    static constexpr double kNever = -1e9;

    Unit_AI_Target& GetTarget(TargetSlot slot) { return targets_[slot]; }
    const std::map<TargetSlot, Unit_AI_Target>& Targets() const { return targets_; }
    bool HasTarget(TargetSlot slot) const;
    /// Who can be attacked now; null for nobody and for places.
    DamageTarget* AttackableIn(TargetSlot slot) const;
    /// Whoever stands there has got where its attack order wants it: a building is reached from beside it.
    bool ReachesMarchGoal(Vec3 place) const;

    Vec3 Position() const;
    /// Where it can stand within so many tiles of the place; null when there is none, or somebody stands there.
    std::optional<Vec3> FindRoom(Vec3 place, float radius) const;
    /// So that those who stand side by side make one hole, and not a scratch each. Null when there is none. When one is
    /// in the way it is that one, or a weaker one beside it.
    DamageTarget* FindWeakestBuildingInReach(DamageTarget* inTheWay = nullptr) const;
    bool Strikes() const;  ///< false for whoever comes for something else than a fight
    /// Walls hold up whoever fights on foot, but on its march not one after the other. On tower-defence maps they only
    /// close ways.
    bool StopsAtWalls() const;
    /// It has been held up long enough: its march leads past all that it sees from here.
    void PassWalls();
    const Struct_OSO_Type& OSOType() const;
    bool IsFlyer() const { return !OSOType().unitInfo.IsUseGroundNav(); }  ///< its ways lead over water
    const char* Graph() const;                                             ///< on which it finds them

    // Of the same object; all but the last two are always there
    UnitPathMove_Cp& Mover() const { return *mover_; }
    ActorAnimation& Animation() const { return *animation_; }
    OSO_CP_AttackProperty& AttackProperty() const { return *attackProperty_; }
    Mono_Unit_AttackAgent_Core* AttackAgent() const { return attackAgent_; }  ///< null for whoever can't fight
    IUnitSkill* Skill() const { return skill_; }                              ///< null for most

    AttackOrderValue attackOrder;
    Ref<DamageTarget> currentAttackTarget;  ///< at whom it strikes; empty while it doesn't fight
    double lastBeatenTime = kNever;         ///< game time
    HitInfo lastHitInfo;

    /// Among those who live: a game may have only so many who came with a team.
    void SetCounted(bool isCounted);

    void OnBegin(const OSOInitContext& context) override;
    void OnEnd() override;
    void OnInfluenceChanged() override;
    void OnBeaten(const HitInfo& hit) override;

    std::string SaveKey() const override { return "s3"; }
    std::string SaveData() const override;
    void OnAllObjectsLoaded() override;

  private:
    void LoadData(const std::string& data);

    std::map<TargetSlot, Unit_AI_Target> targets_;
    std::string savedTargets_;  ///< until all objects stand
    UnitPathMove_Cp* mover_ = nullptr;
    ActorAnimation* animation_ = nullptr;
    OSO_CP_AttackProperty* attackProperty_ = nullptr;
    Mono_Unit_AttackAgent_Core* attackAgent_ = nullptr;
    IUnitSkill* skill_ = nullptr;
    bool isRecordBatchCount_ = false;  ///< came with a team
    bool isCounted_ = false;
};

}  // namespace fg
