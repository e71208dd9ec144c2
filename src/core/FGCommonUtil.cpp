#include "core/FGCommonUtil.h"

namespace fg {

Vec3 FGCommonUtil::OffsetOf(IVec2 size, float yaw) {
    bool isTurned = std::abs(static_cast<int>(yaw) % 180) == 90;
    if (isTurned) std::swap(size.x, size.y);
    Vec3 offset(size.x % 2 == 0 ? 0.5f : 0, 0, size.y % 2 == 0 ? 0.5f : 0);
    return FromEuler({0, yaw, 0}) * offset;
}

}  // namespace fg
