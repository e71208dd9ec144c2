#pragma once
#include "world/objects/OSOComponent.h"

namespace engine {
class NavMover;
}

namespace fg {

class ActorAnimation;

/// Walks or flies its unit over the map, round others, and lets it show that. Only on the peer that decides for the
/// unit; the others see it through its NetTransform.
class UnitPathMove_Cp final : public OSOComponent {
  public:
    /// Finds a way and goes, as near as one can get. The same place again changes nothing, so say it as often as you
    /// like.
    void MoveTo(Vec3 destination);
    /// With `hold` others must walk round it; without, they may push it aside.
    void Stop(bool hold = false);

    /// Shoves it over the ground, as far as that goes; it walks on.
    void Push(Vec3 step);

    bool HasArrived() const;  ///< or it is as near as it can get
    float GetSpeed() const;   ///< units a second, now
    /// How near its way brings it to a place; null while it isn't told to go there, or hasn't found a way yet.
    std::optional<Vec3> WayEndTo(Vec3 destination) const;
    /// As it does without buffs.
    float MoveSpeed() const { return moveSpeed_; }

    // For whoever moves the unit himself for a while: pushes, dives, death effects
    void DisablePathAgents();  ///< it no longer walks, and is in nobody's way
    void EnablePathAgents();   ///< it stands where it is now, and can walk again

    // Whom it gives way to. At first: those on the layer of its kind
    void AvoidNothing();
    void RestoreAvoidanceLayers();
    /// For good: only those to whom the same was done.
    void IsolateAvoidanceLayer();

    /// At full speed and through others, where nobody sees it.
    void SetHurrying(bool isHurrying);

    void OnBegin(const OSOInitContext& context) override;
    void OnSceneStarted() override;
    void OnEnd() override;
    void OnDead(DeadReason reason) override;
    void OnTick() override;
    float TickInterval() const override { return 0.1f; }

  private:
    void ShowGait();
    void ApplySpeed();

    NavMover* mover_ = nullptr;
    ActorAnimation* animation_ = nullptr;
    float moveSpeed_ = 1;
    float speedFactor_ = 1;
    bool isHurrying_ = false;
    uint32_t layers_ = 1;
};

}  // namespace fg
