#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"

namespace fg {

/// A finger that drags over the scene, in pixels from the bottom left and on the ground, which lies at height 0.
struct PointerRayData {
    Vec2 startScreenPos{0};
    Vec3 startGroundPos{0};
    Vec2 currentScreenPos{0};  ///< at the end, where it lifted
    Vec3 currentGroundPos{0};

    /// A little higher on the screen, where the finger hides nothing.
    Vec3 GroundAboveFinger() const;
    /// What the main camera shows there; also for pixels beside the finger.
    static Vec3 ScreenToGround(Vec2 pixel);
    /// Where the ray begins when it runs level.
    static Vec3 GroundAt(const Ray& ray);
};

}  // namespace fg
