#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/net/NetComponent.h"
#include "engine/net/Synced.h"

namespace engine {
class LineRenderer;
}

namespace fg {

/// What is seen of a raft, on every peer: it rocks on the waves, and its rope "Rope" leads to whom it has hooked.
class RaftLooks final : public NetComponent {
  public:
    /// By the peer that decides for the raft; 0 for nobody.
    void Hold(uint32_t uniqueID) { held_ = uniqueID; }

    void OnCreate() override;
    void OnUpdate() override;

  private:
    void Rock();
    void ShowRope();

    Synced<uint32_t> held_{this};
    Node* model_ = nullptr;
    LineRenderer* rope_ = nullptr;
    float height_ = 0;  ///< of the model at rest
};

}  // namespace fg
