/*
 * Turns pixels into points on the ground by way of the main camera's rays.
 */
#include "input/PointerRayData.h"

#include "core/util/FGScreenUtil.h"
#include "engine/render/Camera.h"

namespace fg {

Vec3 PointerRayData::GroundAboveFinger() const {
    constexpr float kAbove = 0.1f;  // of the screen's height
    return ScreenToGround(currentScreenPos + Vec2(0, kAbove * static_cast<float>(FGScreenUtil::GetScreenHeight())));
}

Vec3 PointerRayData::ScreenToGround(Vec2 pixel) {
    const Camera* camera = Camera::Main();
    return camera ? GroundAt(camera->RayThrough(pixel)) : Vec3(0);
}

Vec3 PointerRayData::GroundAt(const Ray& ray) {
    const bool isLevel = std::abs(ray.direction.y) < 1e-6f;
    // Solves origin.y + t * direction.y = 0: from height 10 with direction.y at -0.5, t is 20.
    return isLevel ? ray.origin : ray.At(-ray.origin.y / ray.direction.y);
}

}  // namespace fg
