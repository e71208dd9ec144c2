#pragma once
#include "core/Common.h"
#include "engine/base/Random.h"

namespace fg {

class FGRandomRotation {
  public:
    /// 0, 90, 180 or 270 degrees.
    static int RandomRightAngle() { return Random::Get().Index(4) * 90; }
};

}  // namespace fg
