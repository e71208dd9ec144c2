#pragma once
// Bullet, for the .cpp files of this folder only. It gets our left-handed space as it is: bodies behave in a mirror as
// they do in front of it, as long as all turning follows the same hand, and it only knows forms that look alike there.
#include <btBulletDynamicsCommon.h>

#include <memory>

#include "engine/physics/RoundedBox.h"

namespace engine {

inline btVector3 ToBullet(Vec3 v) {
    return {v.x, v.y, v.z};
}
inline Vec3 FromBullet(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}
inline btTransform ToBullet(const glm::mat3& axes, Vec3 position) {
    const glm::mat3& a = axes;
    btMatrix3x3 rows(a[0].x, a[1].x, a[2].x, a[0].y, a[1].y, a[2].y, a[0].z, a[1].z, a[2].z);
    return btTransform(rows, ToBullet(position));
}

/// Around the centre of the form and along its axes.
std::unique_ptr<btConvexShape> MakeShape(const RoundedBox& form);

}  // namespace engine
