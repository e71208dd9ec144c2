#pragma once
#include "engine/base/Math.h"
#include "world/combat/HitInfo.h"

namespace fg {

/// A shot as every peer gets it.
struct BulletInfo {
    Name resName;  ///< its template in assets/templates/projectiles/
    Vec3 start{0};
    Vec3 end{0};
    uint32_t aimTargetUniqueID = 0;  ///< 0: a shot at a place
    float duration = 0;              ///< seconds, for those that last; others ignore it
    HitInfo hit;
};

/// What flies, rolls or burns on its own. A pooled component on the root of its template: on every peer there is a copy
/// that flies alike, and only the host's deals damage. It gives itself back to the pool when it is done, also when its
/// shooter died long ago.
class IBullet {
  public:
    /// Right after it came out of the pool.
    virtual void Shoot(const BulletInfo& info) = 0;

  protected:
    ~IBullet() = default;
};

}  // namespace fg
