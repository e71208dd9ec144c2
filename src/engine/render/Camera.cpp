/*
 * Keeps the View that box tests, rays and screen points are worked out from. Changes to
 * projection, target or place only mark it stale, and GetView rebuilds it when next asked.
 * Enabling enters the camera in the renderer's list and disabling takes it out, while TakePicture
 * draws it directly through a borrowed target.
 */
#include "engine/render/Camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/graphics/Window.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Scenes.h"
#include "engine/render/Renderer.h"

namespace engine {

// A listed camera on a root node of that name wins at once. Otherwise the scenes are searched by
// name, which is also tried without a renderer, and the first listed camera without a target is
// the last resort.
Camera* Camera::Main() {
    constexpr const char* kName = "Main Camera";
    Camera* onScreen = nullptr;
    if (Renderer::Exists()) {
        for (Camera* camera : Renderer::Get().Cameras()) {  // there are few, but thousands of nodes
            if (camera->GetNode().Name() == kName && !camera->GetNode().Parent()) return camera;
            if (!onScreen && !camera->Target()) onScreen = camera;
        }
    }
    Node* node = Scenes::Get().Find(kName);
    Camera* resting = node ? node->Get<Camera>() : nullptr;
    return resting ? resting : onScreen;
}

void Camera::SetOrthographic(bool isOrthographic) {
    isOrthographic_ = isOrthographic;
    isStale_ = true;
}

void Camera::SetSize(float halfHeight) {
    // A height of zero would make the orthographic projection divide by zero.
    size_ = std::max(halfHeight, 0.01f);
    isStale_ = true;
}

void Camera::SetTarget(std::shared_ptr<RenderTarget> target) {
    target_ = std::move(target);
    isStale_ = true;
}

IVec2 Camera::PictureSize() const {
    return target_ ? target_->Size() : glm::max(Window::Get().Size(), IVec2(1));
}

float Camera::Aspect() const {
    IVec2 size = PictureSize();
    return static_cast<float>(size.x) / static_cast<float>(size.y);
}

const View& Camera::GetView() const {
    Vec2 pixels(PictureSize());
    // The size is compared as well, because a resized window marks nothing stale.
    if (!isStale_ && pixels == view_.size) return view_;
    isStale_ = false;
    float aspect = pixels.x / pixels.y;
    // With size_ 10 and a picture of 1920 by 1080 the aspect is about 1.78, so 35.6 are seen
    // across and 20 up. Perspective can't work with a near plane at zero, hence its lower limits.
    Mat4 projection = isOrthographic_ ? glm::orthoLH_NO(-size_ * aspect, size_ * aspect, -size_, size_, near_, far_)
                                      : glm::perspectiveLH_NO(fieldOfView_ * kDegrees, aspect, std::max(near_, 0.01f),
                                                              std::max(far_, 0.02f));
    view_ = View::Make(GetNode().WorldMatrix(), projection, pixels, isOrthographic_);
    return view_;
}

std::optional<Image> Camera::TakePicture(IVec2 pixels) {
    if (!Renderer::Exists() || !Window::Get().StartGraphics()) return std::nullopt;
    auto picture = std::make_shared<RenderTarget>(pixels);
    std::shared_ptr<RenderTarget> usual = target_;
    // SetTarget marks the view stale both times: first for the aspect of this picture, then for
    // the usual one.
    SetTarget(picture);
    Renderer::Get().Draw(*this);
    SetTarget(usual);
    return picture->Read();
}

void Camera::OnCreate() {
    if (!onlyLayers_.empty()) layers_ = 0;
    for (const std::string& layer : onlyLayers_) layers_ |= Layers::Mask({layer});
}

void Camera::OnEnable() {
    if (Renderer::Exists()) Renderer::Get().Add(*this);
}

void Camera::OnDisable() {
    if (Renderer::Exists()) Renderer::Get().Remove(*this);
}

void Camera::DescribeFields(Fields& fields) {
    fields.Add("isOrthographic", &Camera::isOrthographic_);
    fields.Add("size", &Camera::size_);
    fields.Add("fieldOfView", &Camera::fieldOfView_);
    fields.Add("near", &Camera::near_);
    fields.Add("far", &Camera::far_);
    fields.Add("background", &Camera::background_);
    fields.Add("onlyLayers", &Camera::onlyLayers_);
    fields.Add("order", &Camera::order_);
    fields.Add("isPlain", &Camera::isPlain_);
}
REGISTER_COMPONENT(Camera);

}  // namespace engine
