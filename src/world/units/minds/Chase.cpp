/*
 * Picks an enemy within view, measures the way to it and walks there if that way is short enough.
 * PreTick runs this over several looks: the seeker fills the target slot, the probe is asked for
 * the length, and CanStart turns true once the answer is there and fits. SwitchOut forgets both
 * target and answer, so the next chase starts afresh. The three kinds at the end differ in their
 * slots, in where they measure from and in whether they go for walls.
 */
#include "engine/frame/Clock.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_MoveToAimPos.h"
#include "world/units/minds/Unit_AI_TargetSeeker.h"

namespace fg {
namespace {

// With a view range of 8, a way of up to 12 is accepted.
constexpr float kLongestDetour = 1.5f;  ///< times the view range
// Being wider than the search radius, this keeps an enemy at the edge of view from being lost and
// found in turn: seen within 8, lost beyond 13.
constexpr float kLosesBehind = 5;       ///< tiles beyond the view range
constexpr double kGivesUpFor = 2.5;     ///< seconds, in which it goes on with whatever else it does

/// Walks to an enemy whom it sees, if the way there is short.
class Chase : public UnitAIBehaviour {
  public:
    /// `origin` is from where it looks and measures ways. Whoever has a post, or somebody to follow, goes for no walls.
    Chase(TargetSlot target, std::optional<TargetSlot> origin, bool goesForWalls = false)
        : target_(target), origin_(origin), goesForWalls_(goesForWalls) {}

    void Begin() override {
        const float view = Unit().AttackProperty().ViewRange();
        seeker_.emplace(Unit(), Unit_AI_TargetSeeker::Settings{.slot = target_,
                                                               .searchRadius = view,
                                                               .loseDistance = view + kLosesBehind,
                                                               .center = origin_,
                                                               .walls = goesForWalls_});
        walk_.emplace(UnitAITask_MoveToAimPos::Settings{
            .target = target_, .arriveDistance = 0, .maxPathLength = view * kLongestDetour, .origin = origin_});
    }

    void PreTick() override {
        if (probe_.IsWaiting() || Clock::Get().Now() < nextLook_) return;
        // The answer belongs to one enemy. If he is gone or the way proved too long, both are
        // dropped, so that this same look can search anew.
        if (probe_.HasAnswer() && !CanStart()) Forget();
        // With a good answer in hand it doesn't search again; another enemy in the slot would not
        // match the measured length.
        if (probe_.HasAnswer() || !seeker_->TrySearch()) return;
        const DamageTarget* enemy = Unit().AttackableIn(target_);
        if (!enemy) return;
        // A guard measures from its post, not from where it happens to stand, so being drawn away
        // bit by bit doesn't widen what it guards.
        const Vec3 from = origin_ ? Unit().GetTarget(*origin_).GetPosition() : Unit().Position();
        probe_.Ask(from, enemy->ClosestPoint(from), Unit().IsFlyer());
    }

    bool CanStart() override { return probe_.HasAnswer() && IsNear() && seeker_->HasTarget(); }
    void SwitchIn() override { SwitchToTask(*walk_); }
    void OnTaskFinished(UnitAITask::State state) override {
        if (state != UnitAITask::State::TooFar) return;
        // Holds back PreTick, and with it any new search or probe, for the pause.
        nextLook_ = Clock::Get().Now() + kGivesUpFor;
        const DamageTarget* enemy = Unit().AttackableIn(target_);
        // Checked while the slot still holds the enemy; SwitchOut clears it through Forget.
        if (enemy && enemy->IsWall()) Unit().PassWalls();
    }
    void SwitchOut() override {
        UnitAIBehaviour::SwitchOut();
        Forget();
    }

  private:
    // Uses the seeker's radius, so the limit here matches the maxPathLength that the walk got in
    // Begin as long as that radius is the view range.
    bool IsNear() const { return probe_.Length() < seeker_->SearchRadius() * kLongestDetour; }
    void Forget() {
        seeker_->ClearTarget();
        probe_.Forget();
    }

    const TargetSlot target_;
    const std::optional<TargetSlot> origin_;
    const bool goesForWalls_;
    std::optional<Unit_AI_TargetSeeker> seeker_;
    std::optional<UnitAITask_MoveToAimPos> walk_;
    PathProbe probe_;
    double nextLook_ = 0;
};

struct MoveToInViewEnemyBehaviour final : Chase {
    MoveToInViewEnemyBehaviour() : Chase(TargetSlot::InView, std::nullopt, true) {}
};
REGISTER_KIND(UnitAIBehaviour, MoveToInViewEnemyBehaviour, "ChaseInView");

struct ChaseBesideHero final : Chase {
    ChaseBesideHero() : Chase(TargetSlot::InView, std::nullopt) {}
};
REGISTER_KIND(UnitAIBehaviour, ChaseBesideHero, "ChaseBesideHero");

/// Whoever comes near what it guards.
struct AIBehaviour_GuardPoint final : Chase {
    AIBehaviour_GuardPoint() : Chase(TargetSlot::NearGuardPoint, TargetSlot::GuardPoint) {}
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_GuardPoint, "GuardPoint");

}  // namespace
}  // namespace fg
