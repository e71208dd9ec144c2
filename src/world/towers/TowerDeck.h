#pragma once
#include <random>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/net/NetComponent.h"
#include "engine/net/Synced.h"

namespace engine {
class Fields;
}

namespace fg {

class ActorAnimation;

/// The part of a tower that turns: to its target on all peers, and by itself to and fro while it waits for one. Stands
/// on the root. It is the model's deck; towers without one don't turn.
class TowerDeck final : public NetComponent {
  public:
    /// By the peer that decides for the tower; 0 for nobody.
    void AimAt(uint32_t targetUniqueID) { target_ = targetUniqueID; }
    /// At once, and on this peer alone.
    void Face(Vec3 place);

    void OnCreate() override;
    void OnUpdate() override;
    static void DescribeFields(Fields& fields);

  private:
    void Watch(Vec3 place);
    void LookAround();
    void Turn(float most);

    Synced<uint32_t> target_{this};
    Part<Node> deck_;
    Part<ActorAnimation> animation_;
    bool tilts_ = false;  ///< looks up and down too
    // While it waits
    float rotateSpeed_ = 60;     ///< degrees a second
    Vec2 waitTime_{1, 2};        ///< seconds between two turns, from the shortest to the longest
    Vec2 rotateAngle_{-90, 90};  ///< headings in the world, degrees
    float heading_ = 0;          ///< in the world, degrees, to which it turns
    float slope_ = 0;            ///< degrees down, to which it tilts
    float tilt_ = 0;             ///< now
    double nextLookAt_ = 0;      ///< game time

    // One for all of them, or they would look the same way; what is only seen must not change what happens
    static inline std::minstd_rand random_;
};

}  // namespace fg
