#pragma once
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Service.h"
#include "engine/render/Material.h"
#include "engine/render/RenderQuality.h"
#include "engine/render/passes/FlatPass.h"
#include "engine/render/passes/MeshBatches.h"

namespace engine {

class Camera;
class PendingImage;
class RenderTarget;
class ScenePainter;

/// The light of a scene. Colours as people write them; strengths say how much of it arrives.
struct SceneLight {
    Vec3 toSun{-0.78f, 1.0f, -0.16f};  ///< of any length
    Color sun{1.0f, 0.93f, 0.80f};
    float sunStrength = 0.85f;
    Color sky{0.74f, 0.86f, 1.0f};
    float skyStrength = 0.55f;
    Color ground{0.80f, 0.74f, 0.62f};
    float groundStrength = 0.28f;
    float shadowStrength = 0.85f;
};

/// Draws the running scene through its cameras. Everything but the drawing works without a GPU.
class Renderer : public Service<Renderer> {
  public:
    Renderer();
    ~Renderer();

    SceneLight light;
    QualityChoice quality;

    /// The passes that can be switched by name: "OutlineSelectTarget" outlines what is seen of what has
    /// MeshRenderer::kOutlined; "Fow Blit" lays clouds over what the global texture "_FOW_RT" hides; "OnTopAll"
    /// lets things that are meant to be on top be so; "FGOutline" lets figures show through what hides them; "Shadows".
    /// All are on at first.
    void SetFeature(std::string_view name, bool isOn);
    bool IsFeatureOn(std::string_view name) const { return !switchedOff_.contains(name); }
    Color outlineColor{0, 1, 0.1207f, 1};

    /// A value for all shaders that have a uniform of this name and whose material says nothing else.
    void SetGlobal(const std::string& name, ShaderValue value) { globals_[name] = std::move(value); }
    const ShaderValue* FindGlobal(const std::string& name) const;

    /// Shows the first `count` copies of a mesh in this frame only, for whoever keeps its objects without nodes.
    void ShowOnce(const std::shared_ptr<Mesh>& mesh, const std::shared_ptr<Material>& material,
                  std::shared_ptr<const StillCopies> copies, size_t count, bool castsShadow) {
        meshes_.AddPassing(mesh, material, {std::move(copies), count}, castsShadow);
    }

    /// All cameras without a target, onto a picture or, for null, onto the window. Only with a GPU.
    void DrawScreen(RenderTarget* picture);
    /// What the screen showed last, without the interface, in a small size. Nothing when the machine can't draw.
    std::optional<PendingImage> ReadScreen(int width);
    /// All running cameras that have a target of their own.
    void DrawTargets();
    /// One camera onto its target, at once.
    void Draw(const Camera& camera);
    /// What was shown for one frame is gone.
    void BeginFrame() {
        meshes_.ClearPassing();
        meshes_.DropForgotten();
    }

    /// In the order in which they are drawn.
    const std::vector<Camera*>& Cameras() const { return cameras_; }
    void Add(Camera& camera);
    void Remove(Camera& camera);
    MeshBatches& Meshes() { return meshes_; }
    FlatPass& Flats() { return flats_; }
    const std::map<std::string, ShaderValue>& Globals() const { return globals_; }

  private:
    std::set<std::string, std::less<>> switchedOff_;
    std::map<std::string, ShaderValue> globals_;
    std::vector<Camera*> cameras_;
    MeshBatches meshes_;
    FlatPass flats_;
    std::unique_ptr<ScenePainter> painter_;  // made when something is first drawn
};

}  // namespace engine
