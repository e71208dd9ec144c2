#pragma once
#include <vector>

#include "core/pool/FG_Recyclable_Mono.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/SpriteRenderer.h"

namespace fg {

/// For effects and projectiles: before it goes back to the pool it leaves its parent, its sprites and trails vanish,
/// its emitters stop, and the particles in flight get a moment to fade out in place.
class Mono_FG_SmoothRecycle_MonoBehaviour : public FG_Recyclable_Mono {
  public:
    float waitRecycleTime = 0.1f;  ///< seconds of game time

    void CallToRecycleSelf() override;
    void On_RootGo_RequestFromPool() override;
    static void DescribeFields(Fields& fields);

  private:
    void ReturnToPool() { FG_Recyclable_Mono::CallToRecycleSelf(); }

    std::vector<Part<SpriteRenderer>> hiddenSprites_;
};

}  // namespace fg
