/*
 * Notes where the main camera and the layer stand at start, then works out the layer's position in
 * each update from those two and the camera's present place. Without a main camera at start, the
 * layer is left alone.
 */
#include "core/components/FGParallaxTarget.h"

#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"

namespace fg {

void FGParallaxTarget::DescribeFields(Fields& fields) {
    fields.Add("enableXDirection", &FGParallaxTarget::enableXDirection);
    fields.Add("enableYDirection", &FGParallaxTarget::enableYDirection);
    fields.Add("movePercent", &FGParallaxTarget::movePercent);
}
REGISTER_COMPONENT(FGParallaxTarget);

void FGParallaxTarget::OnStart() {
    camera_ = Camera::Main();
    ownStart_ = GetNode().Position();
    if (camera_) cameraStart_ = camera_->GetNode().Position();
}

void FGParallaxTarget::OnUpdate() {
    if (!camera_) return;
    // With the camera gone from x 0 to 10 and movePercent 0.75, x becomes 2.5.
    const Vec3 followed = glm::mix(camera_->GetNode().Position(), cameraStart_, movePercent);
    GetNode().SetPosition(
        {enableXDirection ? followed.x : ownStart_.x, enableYDirection ? followed.y : ownStart_.y, ownStart_.z});
}

}  // namespace fg
