#include "engine/render/passes/ScenePainter.h"

#include "engine/frame/Clock.h"
#include "engine/graphics/Gl.h"
#include "engine/graphics/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Renderer.h"

namespace engine {
namespace {

using Type = GpuMesh::Attribute::Type;

const std::vector<GpuMesh::Attribute> kInstanceLayout = {
    {5, Type::Float, 4, offsetof(ModelInstance, rows)},
    {6, Type::Float, 4, offsetof(ModelInstance, rows) + sizeof(Vec4)},
    {7, Type::Float, 4, offsetof(ModelInstance, rows) + 2 * sizeof(Vec4)},
    {8, Type::ByteAsFraction, 4, offsetof(ModelInstance, team)},
    {9, Type::ByteAsFraction, 4, offsetof(ModelInstance, tint)},
    {10, Type::Short, 2, offsetof(ModelInstance, pose)},
    {11, Type::Float, 1, offsetof(ModelInstance, pose) + offsetof(ModelPose, blend)},
};

const std::vector<GpuMesh::Attribute> kFlatLayout = {
    {0, Type::Float, 3, offsetof(FlatBatch::Vertex, position)},
    {1, Type::Float, 2, offsetof(FlatBatch::Vertex, uv)},
    {2, Type::ByteAsFraction, 4, offsetof(FlatBatch::Vertex, color)},
};

constexpr double kSecondsUntilTimeRepeats = 3600;  // floats can count these finely
constexpr float kOutlineShare = 0.0038f;           // of the picture's height
constexpr float kHiddenMaskScale = 0.5f;           // of the picture's size
constexpr float kHiddenRimShare = 0.002f;          // of the picture's height

/// Light of a colour that people wrote, as the sum that shaders work with.
Vec3 LightOf(const Color& color, float strength) {
    auto linear = [](float part) { return std::pow(part, 2.2f); };
    return Vec3(linear(color.r), linear(color.g), linear(color.b)) * strength;
}

/// Around all of them, in pixels of the view.
Rect AreaOf(const std::vector<MeshBatches::Visible>& batches, const std::vector<ModelInstance>& instances,
            const View& view) {
    Vec2 low = view.size, high(0);
    for (const MeshBatches::Visible& visible : batches) {
        const Bounds& box = visible.batch->mesh->LocalBounds();
        const float reach = glm::length(glm::max(-box.min, box.max));
        for (size_t i = visible.first; i < visible.first + visible.count; ++i) {
            const Vec4* rows = instances[i].rows;
            const Vec3 place(rows[0].w, rows[1].w, rows[2].w);
            const float scale = glm::length(Vec3(rows[0].x, rows[1].x, rows[2].x));
            const Vec2 pixel(view.ToPixel(place));
            const float pixels = view.ToPixel(place + view.right * (reach * scale)).x - pixel.x;
            low = glm::min(low, pixel - pixels);
            high = glm::max(high, pixel + pixels);
        }
    }
    low = glm::clamp(low, Vec2(0), view.size);
    high = glm::clamp(high, low, view.size);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

RenderTarget::Settings SceneSettings(int samples) {
    return {.samples = samples, .hasReadableDepth = true};
}

/// The processor does the work of a GPU.
bool IsSoftwareGpu() {
    const auto* text = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    std::string_view name = text ? text : "";
    for (std::string_view known : {"llvmpipe", "softpipe", "SwiftShader"}) {
        if (name.find(known) != std::string_view::npos) return true;
    }
    return false;
}

}  // namespace

ScenePainter::ScenePainter(Renderer& renderer)
    : renderer_(renderer),
      screen_({1, 1}, SceneSettings(renderer.quality.Now().samples)),
      pictures_({1, 1}, SceneSettings(renderer.quality.Now().samples)),
      mask_({1, 1}),
      hiddenMask_({1, 1}) {
    // Pictures of a headless game may take their time, a player's screen may not.
    if (!Window::Get().IsHeadless() && IsSoftwareGpu()) renderer.quality.BeginLow();
    for (Shown* shown : {&scene_, &casters_, &outlined_, &hidden_}) glGenBuffers(1, &shown->buffer);
    glGenVertexArrays(1, &noVertices_);
    flatMesh_ = std::make_unique<GpuMesh>(sizeof(FlatBatch::Vertex), kFlatLayout);
    // Those that are first needed in the middle of a game, where a GPU's compiler would hold it up.
    for (const char* name : {"Mask", "Outline", "HiddenFill"}) FindShader(name, false).shader->Use();
    for (const char* name : {"Mask", "Hidden"}) FindShader(name, true).shader->Use();
}

ScenePainter::~ScenePainter() {
    for (Shown* shown : {&scene_, &casters_, &outlined_, &hidden_}) glDeleteBuffers(1, &shown->buffer);
    glDeleteVertexArrays(1, &noVertices_);
}

void ScenePainter::Draw(const std::vector<const Camera*>& cameras, RenderTarget* picture) {
    if (cameras.size() == 1 && cameras[0]->IsPlain() && picture) return DrawPlain(*cameras[0], *picture);
    IVec2 size = picture ? picture->Size() : Window::Get().Size();
    RenderTarget& scene = size == Window::Get().Size() ? screen_ : pictures_;
    const RenderQuality& quality = renderer_.quality.Now();
    scene.SetSize(picture ? size : IVec2(Vec2(size) * quality.sharpness));
    scene.SetSamples(quality.samples);
    if (cameras.empty()) {
        scene.Begin();
        DrawState::Clear({0, 0, 0, 1});
    }
    for (const Camera* camera : cameras) DrawPlayerView(*camera, scene, camera == cameras[0]);
    scene.CopyTo(picture);
}

void ScenePainter::DrawPlain(const Camera& camera, RenderTarget& picture) {
    const View& view = camera.GetView();
    ++picture_;
    hasShadow_ = false;
    picture.Begin();
    DrawState::Clear(camera.Background());
    Collect(view, {.layers = camera.LayerMask()}, scene_);
    DrawMeshes(view, Surfaces::Solid);
    DrawFlats(camera, FlatRenderer::Depth::Ground);
    DrawMeshes(view, Surfaces::SeeThrough);
    DrawFlats(camera, FlatRenderer::Depth::World);
    DrawMeshes(view, Surfaces::OnTop);
    DrawFlats(camera, FlatRenderer::Depth::OnTop);
    picture.Resolve();
}

void ScenePainter::DrawPlayerView(const Camera& camera, RenderTarget& scene, bool isFirst) {
    View view = camera.GetView();
    view.size = scene.Size();
    ++picture_;
    DrawShadows(camera);
    scene.Begin();
    isFirst ? DrawState::Clear(camera.Background()) : DrawState::ClearDepth();
    Collect(view, {.layers = camera.LayerMask(), .coarseBelow = renderer_.quality.Now().coarseBelow}, scene_);
    DrawMeshes(view, Surfaces::Solid);
    ReadDepth(camera, scene);
    DrawHidden(view);
    DrawFog(view, scene);
    DrawFlats(camera, FlatRenderer::Depth::Ground);
    DrawMeshes(view, Surfaces::SeeThrough);
    DrawFlats(camera, FlatRenderer::Depth::World);
    DrawOutlines(view);
    DrawMeshes(view, Surfaces::OnTop);
    DrawFlats(camera, FlatRenderer::Depth::OnTop);
}

void ScenePainter::DrawShadows(const Camera& camera) {
    View sun;
    int pixels = renderer_.IsFeatureOn("Shadows") ? renderer_.quality.Now().shadowPixels : 0;
    hasShadow_ = pixels > 0 && SunShadow::Fit(camera.GetView(), renderer_.light.toSun, pixels, sun);
    if (!hasShadow_) return;
    shadow_.Begin(sun, pixels);
    Collect(sun, {.layers = camera.LayerMask(), .onlyShadowCasters = true}, casters_);
    DrawState{
        .blend = DrawState::Blend::None, .depth = DrawState::Depth::Nearer, .writesDepth = true, .depthBias = 1.5f}
        .Apply();
    DrawSolidWith("Shadow", sun, casters_, nullptr);
}

void ScenePainter::Collect(const View& view, const MeshBatches::Choice& choice, Shown& out) {
    renderer_.Meshes().Collect(view, choice, out.batches, out.instances);
    if (out.batches.empty()) return;
    size_t used = out.batches.back().first + out.batches.back().count;
    glBindBuffer(GL_ARRAY_BUFFER, out.buffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(used * sizeof(ModelInstance)), out.instances.data(),
                 GL_STREAM_DRAW);
}

bool ScenePainter::IsOnTop(const Material& material) const {
    return material.isOnTop && renderer_.IsFeatureOn("OnTopAll");
}

void ScenePainter::DrawMeshes(const View& view, Surfaces surfaces) {
    std::vector<const MeshBatches::Visible*> chosen;
    for (const MeshBatches::Visible& visible : scene_.batches) {
        const Material& material = *visible.batch->material;
        Surfaces kind = IsOnTop(material)                          ? Surfaces::OnTop
                        : material.blend == DrawState::Blend::None ? Surfaces::Solid
                                                                   : Surfaces::SeeThrough;
        if (kind == surfaces) chosen.push_back(&visible);
    }
    std::stable_sort(chosen.begin(), chosen.end(),
                     [](auto* a, auto* b) { return a->batch->material->order < b->batch->material->order; });
    if (surfaces == Surfaces::OnTop && !chosen.empty()) DrawState::ClearDepth();

    for (const MeshBatches::Visible* visible : chosen) {
        const MeshBatch& batch = *visible->batch;
        const Material& material = *batch.material;
        Shader* shader = UseShader(material.ShaderName(), batch.mesh->FrameTexture() != nullptr, view);
        if (!shader) continue;
        material.Apply(*shader);
        shader->Set("shadowStrength", batch.receivesShadow ? ShadowStrength() : 0);
        DrawState state{.blend = material.blend,
                        .depth = DrawState::Depth::Nearer,
                        .writesDepth = material.blend == DrawState::Blend::None,
                        .showsBackFaces = material.showsBackFaces,
                        .depthBias = material.depthBias};
        if (material.isGhost) {
            DrawState{.depth = DrawState::Depth::Nearer, .writesDepth = true, .writesColor = false}.Apply();
            DrawBatch(*shader, scene_, *visible);
        }
        state.Apply();
        DrawBatch(*shader, scene_, *visible);
    }
}

void ScenePainter::DrawSolidWith(const char* name, const View& view, const Shown& shown, const RenderTarget* scene) {
    for (const MeshBatches::Visible& visible : shown.batches) {
        const Material& material = *visible.batch->material;
        if (material.blend != DrawState::Blend::None || IsOnTop(material)) continue;
        Shader* shader = UseShader(name, visible.batch->mesh->FrameTexture() != nullptr, view);
        if (!shader) continue;
        if (scene) shader->Set("sceneDepth", scene->Depth());
        DrawBatch(*shader, shown, visible);
    }
}

void ScenePainter::DrawBatch(Shader& shader, const Shown& shown, const MeshBatches::Visible& visible) {
    Mesh& mesh = *visible.batch->mesh;
    if (const Texture* frames = mesh.FrameTexture()) shader.Set("partFrames", *frames);
    GpuMesh& onGpu = (visible.isCoarse ? *mesh.Coarse() : mesh).OnGpu();
    onGpu.Draw({.buffer = shown.buffer,
                .offset = visible.first * sizeof(ModelInstance),
                .count = visible.count,
                .size = sizeof(ModelInstance),
                .attributes = kInstanceLayout});
}

ScenePainter::KnownShader& ScenePainter::FindShader(const std::string& name, bool isAnimated) {
    KnownShader& known = (isAnimated ? animatedShaders_ : shaders_)[name];
    if (!known.shader) {
        known.shader = std::make_unique<Shader>(
            name, isAnimated ? std::vector<std::string>{"ANIMATED"} : std::vector<std::string>{});
    }
    return known;
}

Shader* ScenePainter::UseShader(const std::string& name, bool isAnimated, const View& view) {
    KnownShader& known = FindShader(name, isAnimated);
    Shader& shader = *known.shader;
    if (!shader.Use()) return nullptr;
    if (std::exchange(known.picture, picture_) != picture_) SetView(shader, view);
    // A shader keeps its numbers, but all share the places for textures.
    if (hasShadow_) shader.Set("shadowMap", shadow_.Map());
    for (const auto& [global, value] : renderer_.Globals()) {
        if (std::holds_alternative<std::shared_ptr<const Texture>>(value)) SetShaderValue(shader, global, value);
    }
    return &shader;
}

void ScenePainter::SetView(Shader& shader, const View& view) const {
    const SceneLight& light = renderer_.light;
    shader.Set("toPicture", view.toPicture);
    shader.Set("fromPicture", view.fromPicture);
    shader.Set("time", static_cast<float>(std::fmod(Clock::Get().Now(), kSecondsUntilTimeRepeats)));
    shader.Set("towardsEye", -view.forward);
    shader.Set("toSun", SafeNormalize(light.toSun));
    shader.Set("sunLight", LightOf(light.sun, light.sunStrength));
    shader.Set("skyLight", LightOf(light.sky, light.skyStrength));
    shader.Set("groundLight", LightOf(light.ground, light.groundStrength));
    shader.Set("shadowStrength", ShadowStrength());
    if (hasShadow_) {
        shader.Set("toShadow", shadow_.Sun().toPicture);
        shader.Set("shadowPixel", 1.0f / shadow_.Sun().size);
        shader.Set("shadowPixelInTiles", shadow_.PixelInTiles());
    }
    for (const auto& [global, value] : renderer_.Globals()) SetShaderValue(shader, global, value);
}

float ScenePainter::ShadowStrength() const {
    return hasShadow_ ? renderer_.light.shadowStrength : 0;
}

void ScenePainter::DrawFlats(const Camera& camera, FlatRenderer::Depth depth) {
    const View& view = camera.GetView();
    renderer_.Flats().Collect(view, camera.LayerMask(), depth, flatBatch_);
    if (flatBatch_.Indices().empty()) return;
    flatMesh_->SetVertices(flatBatch_.Vertices().data(), flatBatch_.Vertices().size());
    flatMesh_->SetIndices(flatBatch_.Indices().data(), flatBatch_.Indices().size());
    Shader* shader = UseShader("Flat", false, view);
    if (!shader) return;
    bool isOnTop = depth == FlatRenderer::Depth::OnTop && renderer_.IsFeatureOn("OnTopAll");
    DrawState{.blend = DrawState::Blend::Premultiplied,
              .depth = isOnTop ? DrawState::Depth::Always : DrawState::Depth::Nearer,
              .depthBias = depth == FlatRenderer::Depth::Ground ? -2.0f : 0.0f}
        .Apply();
    for (const FlatBatch::Run& run : flatBatch_.Runs()) {
        shader->Set("picture", *run.picture);
        flatMesh_->Draw(run.firstIndex, run.count);
    }
}

void ScenePainter::ReadDepth(const Camera& camera, RenderTarget& scene) {
    const View& view = camera.GetView();
    const auto collect = [&](const char* feature, MeshBatches::Choice choice, Shown& out) {
        choice.layers = camera.LayerMask();
        out.batches.clear();
        if (renderer_.IsFeatureOn(feature)) Collect(view, choice, out);
    };
    collect("FGOutline", {.passes = MeshRenderer::kShowsThrough, .coarseBelow = INFINITY}, hidden_);
    collect("OutlineSelectTarget", {.passes = MeshRenderer::kOutlined}, outlined_);
    if (hidden_.batches.empty() && outlined_.batches.empty() && !HasFog()) return;
    scene.ResolveDepth();
    if (!hidden_.batches.empty()) MarkHidden(view, scene);
    if (!outlined_.batches.empty()) MarkOutlined(view, scene);
    scene.Begin();
}

void ScenePainter::MarkHidden(const View& view, const RenderTarget& scene) {
    hiddenMask_.SetSize(IVec2(glm::ceil(Vec2(scene.Size()) * kHiddenMaskScale)));
    hiddenMask_.Begin();
    DrawState::Clear({0, 0, 0, 0});
    // The nearest of them counts at each pixel: whoever stands behind a comrade isn't hidden.
    DrawState{.blend = DrawState::Blend::None, .depth = DrawState::Depth::Nearer, .writesDepth = true}.Apply();
    DrawSolidWith("Hidden", view, hidden_, &scene);
}

void ScenePainter::MarkOutlined(const View& view, const RenderTarget& scene) {
    mask_.SetSize(scene.Size());
    mask_.Begin();
    DrawState::Clear({0, 0, 0, 0});
    DrawState{.blend = DrawState::Blend::Max}.Apply();
    DrawSolidWith("Mask", view, outlined_, &scene);
}

void ScenePainter::DrawHidden(const View& view) {
    if (hidden_.batches.empty()) return;
    Shader* shader = UseShader("HiddenFill", false, view);
    if (!shader) return;
    shader->Set("mask", hiddenMask_.Picture());
    shader->Set("rimWidth", Vec2(kHiddenRimShare * view.size.y / view.size.x, kHiddenRimShare));
    DrawState{.scissor = AreaOf(hidden_.batches, hidden_.instances, view)}.Apply();
    DrawFullScreen();
}

bool ScenePainter::HasFog() const {
    return renderer_.IsFeatureOn("Fow Blit") && renderer_.FindGlobal("_FOW_RT");
}

void ScenePainter::DrawFog(const View& view, const RenderTarget& scene) {
    if (!HasFog()) return;
    Shader* shader = UseShader("Fog", false, view);
    if (!shader) return;
    shader->Set("sceneDepth", scene.Depth());
    DrawState{.writesDepth = true}.Apply();
    DrawFullScreen();
}

void ScenePainter::DrawOutlines(const View& view) {
    if (outlined_.batches.empty()) return;
    Shader* shader = UseShader("Outline", false, view);
    if (!shader) return;
    shader->Set("mask", mask_.Picture());
    shader->Set("maskPixel", 1.0f / view.size);
    shader->Set("outlineColor", renderer_.outlineColor);
    shader->Set("lineWidth", std::max(1.5f, view.size.y * kOutlineShare));
    DrawState{}.Apply();
    DrawFullScreen();
}

void ScenePainter::DrawFullScreen() {
    ++GpuMesh::drawn.drawCalls;
    ++GpuMesh::drawn.triangles;
    glBindVertexArray(noVertices_);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

}  // namespace engine
