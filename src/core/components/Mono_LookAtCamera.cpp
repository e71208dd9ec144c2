/*
 * Copies the rotation of the main camera, looked up once at start, onto its object in every late
 * update.
 */
#include "core/components/Mono_LookAtCamera.h"

#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"

namespace fg {

REGISTER_COMPONENT(Mono_LookAtCamera);

void Mono_LookAtCamera::OnStart() {
    camera_ = Camera::Main();
}

void Mono_LookAtCamera::OnLateUpdate() {
    if (camera_) GetNode().SetRotation(camera_->GetNode().Rotation());
}

}  // namespace fg
