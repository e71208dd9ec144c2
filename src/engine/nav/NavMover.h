#pragma once
#include "engine/nav/NavCrowd.h"
#include "engine/objects/Component.h"

namespace engine {

class Fields;

/// Walks its node over a graph, round others and through gates. It has three parts that can be switched off one by
/// one: walking (without it the node may be moved by others and is only an obstacle), avoiding (without it nobody sees
/// it and it sees nobody) and seeking (without it there are no new ways).
class NavMover final : public Component, private NavAgentSettings {
  public:
    static void DescribeFields(Fields& fields);

    /// Finds a way and walks; as near as one can get when there is none. The same destination within 0.01 changes
    /// nothing until Stop.
    void MoveTo(Vec3 destination);
    /// With `hold` it is locked in place, so that others walk round it, until the next MoveTo; otherwise they may push
    /// it aside.
    void Stop(bool hold = false);

    /// Shoves it over the ground, as far as that goes, also while it is locked. It keeps its way. Does nothing while
    /// others move it.
    void Push(Vec3 step);

    bool IsSentTo(Vec3 destination) const;
    bool HasArrived() const;  ///< at the destination, or as near as one can get
    Vec3 Velocity() const;    ///< units a second
    float Speed() const { return glm::length(Velocity()); }
    Vec3 SteeringTarget() const;      ///< the next corner of its way
    float RemainingDistance() const;  ///< along its way; 0 without one
    /// The end of its way: the destination, or the place nearest to it where one can get. Null until it is found.
    std::optional<Vec3> WayEnd() const;

    void SetWalking(bool isOn);
    void SetAvoiding(bool isOn);
    void SetSeeking(bool isOn);
    bool IsWalking() const { return isWalking; }
    bool IsLocked() const { return isLocked; }

    void SetGraph(std::string name);
    const std::string& Graph() const { return graph_; }
    void SetMaxSpeed(float unitsPerSecond);
    void SetRadius(float units);  ///< that others keep off
    /// Whom others see it as, and whom it gives way to: one bit a layer.
    void SetLayers(uint32_t own, uint32_t avoided);
    void SetPriority(int newPriority);  ///< the lower one makes way; 0 at first
    /// Looks for a new way when the ground changes. It does at first.
    void SetReplanning(bool isOn);
    /// MoveTo finds its way before it returns. It doesn't at first.
    void SetSearchingAtOnce(bool isSearchingAtOnce) { isSearchingAtOnce_ = isSearchingAtOnce; }

    void OnEnable() override;
    void OnDisable() override;

    /// For Navigation, around each step.
    void BeforeStep();
    void AfterStep(float seconds);

  private:
    NavAgent* Agent() const;
    void ApplySettings();
    void PlaceNode(const NavAgent& agent);

    static constexpr int kNoAgent = -1;

    std::string graph_ = "NavGround";
    float turnSpeed_ = 720;  ///< degrees a second; 0 leaves the node's yaw alone
    bool isSearchingAtOnce_ = false;
    int agent_ = kNoAgent;
    Vec3 destination_{-INFINITY};
    Vec3 written_{0};  ///< where the last step put the node; elsewhere means that somebody moved it
};

}  // namespace engine
