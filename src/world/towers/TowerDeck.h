#pragma once
#include <random>

#include "core/Common.h"
#include "engine/net/NetComponent.h"
#include "engine/net/Synced.h"

namespace engine {
class Fields;
}

namespace fg {

/// The part of a tower that turns: to its target on all peers, and by itself to and fro while there is none. Stands on
/// the root. It is the model's deck, unless the template names another node; towers with neither don't turn.
class TowerDeck final : public NetComponent {
  public:
    /// By who decides for the tower; 0 for nobody.
    void AimAt(uint32_t targetUniqueID) { target_ = targetUniqueID; }

    void OnCreate() override;
    void OnUpdate() override;
    static void DescribeFields(Fields& fields);

  private:
    void LookAround();

    Synced<uint32_t> target_{this};
    Part<Node> deck_;
    float heading_ = 0;        ///< in the world, degrees, to which it turns
    double nextLookAt_ = 0;    ///< game time
    std::minstd_rand random_;  // its own: what is only seen must not change what happens
};

}  // namespace fg
