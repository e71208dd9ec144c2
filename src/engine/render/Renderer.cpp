/*
 * Chooses which cameras are drawn where and hands them to a painter that is made at the first
 * drawing. Cameras without a target go together onto the screen, the others one by one onto their
 * own targets. Both ways update the mesh batches just before painting.
 */
#include "engine/render/Renderer.h"

#include "engine/graphics/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/passes/ScenePainter.h"

namespace engine {

// Defined here, where ScenePainter is a complete type, as the unique_ptr to it needs that to
// destroy it.
Renderer::Renderer() = default;
Renderer::~Renderer() = default;

void Renderer::SetFeature(std::string_view name, bool isOn) {
    if (isOn) {
        auto found = switchedOff_.find(name);
        if (found != switchedOff_.end()) switchedOff_.erase(found);
    } else {
        // Only what is off is stored, so an unknown name counts as on, and switching off twice
        // changes nothing.
        switchedOff_.emplace(name);
    }
}

const ShaderValue* Renderer::FindGlobal(const std::string& name) const {
    auto found = globals_.find(name);
    return found == globals_.end() ? nullptr : &found->second;
}

void Renderer::Add(Camera& camera) {
    // Not owned: a camera must be removed before it is destroyed.
    cameras_.push_back(&camera);
}

void Renderer::Remove(Camera& camera) {
    std::erase(cameras_, &camera);
}

void Renderer::DrawScreen(RenderTarget* picture) {
    if (!painter_) painter_ = std::make_unique<ScenePainter>(*this);
    // Stable, so that cameras of equal order stay in the order in which they were added.
    std::stable_sort(cameras_.begin(), cameras_.end(),
                     [](const Camera* a, const Camera* b) { return a->Order() < b->Order(); });
    std::vector<const Camera*> onScreen;
    for (const Camera* camera : cameras_) {
        if (!camera->Target()) onScreen.push_back(camera);
    }
    meshes_.Update();
    painter_->Draw(onScreen, picture);
}

std::optional<PendingImage> Renderer::ReadScreen(int width) {
    Window& window = Window::Get();
    if (!window.StartGraphics()) return std::nullopt;
    const Vec2 size(window.Size());
    // Keeps the shape of the window: a width of 320 for 1920 by 1080 gives a height of 180.
    RenderTarget picture({width, static_cast<int>(std::lrint(static_cast<float>(width) * size.y / size.x))});
    if (window.IsHeadless() || !painter_) {
        DrawScreen(&picture);  // no frame did
    } else {
        painter_->Screen().ScaleTo(picture);
    }
    return picture.StartReading();
}

void Renderer::DrawTargets() {
    for (const Camera* camera : cameras_) {
        if (camera->Target()) Draw(*camera);
    }
}

void Renderer::Draw(const Camera& camera) {
    if (!painter_) painter_ = std::make_unique<ScenePainter>(*this);
    meshes_.Update();
    painter_->Draw({&camera}, camera.Target().get());
}

}  // namespace engine
