#pragma once
#include <vector>

#include "core/pool/FG_Recyclable_Mono.h"
#include "engine/physics/Body.h"

namespace fg {

/// What something bursts into: each Body of its tree flies away from the node "Center", comes to rest on the ground,
/// lies there and sinks. When all have gone, it returns to the pool.
class Mono_DeadPiece_Root final : public FG_Recyclable_Mono {
  public:
    // From the least to the most
    Vec2 forcePower{2, 4};   ///< impulse
    Vec2 rotatePower{1, 3};  ///< impulse of the turn
    Vec2 holdTime{1.5f, 3};  ///< seconds

    void On_RootGo_FirstInitialize() override;
    void On_RootGo_RequestFromPool() override;
    void OnUpdate() override;
    static void DescribeFields(Fields& fields);

  private:
    struct Piece {
        Body* body;
        Vec3 position;  ///< as in the template
        Quat rotation;
        double holdUntil = 0;  ///< game time
        bool isFlying = false;
    };

    void Burst(Piece& piece, Vec3 center);
    void Sink(Piece& piece);
    void OnSunk();

    std::vector<Piece> pieces_;
    size_t sunkCount_ = 0;
    double recycleDeadline_ = 0;
};

}  // namespace fg
