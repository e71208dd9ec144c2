#include "input/PointerRayData.h"

#include "engine/render/Camera.h"

namespace fg {

Vec3 PointerRayData::ScreenToGround(Vec2 pixel) {
    const Camera* camera = Camera::Main();
    if (!camera) return Vec3(0);
    Ray ray = camera->RayThrough(pixel);
    bool isLevel = std::abs(ray.direction.y) < 1e-6f;
    return isLevel ? ray.origin : ray.At(-ray.origin.y / ray.direction.y);
}

}  // namespace fg
