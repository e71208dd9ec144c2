#pragma once
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/graphics/GpuMesh.h"
#include "engine/graphics/RenderTarget.h"
#include "engine/graphics/Shader.h"
#include "engine/render/FlatRenderer.h"
#include "engine/render/passes/FlatBatch.h"
#include "engine/render/passes/MeshBatches.h"
#include "engine/render/passes/SunShadow.h"

namespace engine {

class Camera;
class Renderer;

/// The GPU's side of Renderer: all passes of a picture, in their order.
class ScenePainter {
  public:
    explicit ScenePainter(Renderer& renderer);
    ~ScenePainter();

    /// One camera over the other onto a picture, or onto the window for null.
    void Draw(const std::vector<const Camera*>& cameras, RenderTarget* picture);
    /// What was last drawn for the window.
    RenderTarget& Screen() { return screen_; }

  private:
    enum class Surfaces { Solid, SeeThrough, OnTop };

    /// What one view shows of the meshes, and its copy for the GPU.
    struct Shown {
        std::vector<MeshBatches::Visible> batches;
        std::vector<ModelInstance> instances;
        unsigned buffer = 0;
    };

    void DrawPlain(const Camera& camera, RenderTarget& picture);
    void DrawPlayerView(const Camera& camera, RenderTarget& scene, bool isFirst);

    void DrawShadows(const Camera& camera);
    void Collect(const View& view, const MeshBatches::Choice& choice, Shown& out);
    void DrawMeshes(const View& view, Surfaces surfaces);
    /// All solid ones, with a shader that may read the scene's depth.
    void DrawSolidWith(const char* name, const View& view, const Shown& shown, const RenderTarget* scene);
    void DrawFlats(const Camera& camera, FlatRenderer::Depth depth);
    /// All that asks for the scene's depth asks at once, after everything solid: whenever drawing leaves the scene and
    /// comes back, the GPU of a phone writes it to memory and reads it again.
    void ReadDepth(const Camera& camera, RenderTarget& scene);
    void MarkHidden(const View& view, const RenderTarget& scene);
    void MarkOutlined(const View& view, const RenderTarget& scene);
    // What was read, laid over the scene.
    /// Whoever is hidden shows through what stands in front.
    void DrawHidden(const View& view);
    /// Over all that is solid, and below marks, ghosts and ways.
    void DrawFog(const View& view, const RenderTarget& scene);
    void DrawOutlines(const View& view);
    bool HasFog() const;
    void DrawFullScreen();

    void DrawBatch(Shader& shader, const Shown& shown, const MeshBatches::Visible& batch);
    struct KnownShader {
        std::unique_ptr<Shader> shader;
        uint64_t picture = 0;  // for which it knows view and light
    };
    KnownShader& FindShader(const std::string& name, bool isAnimated);
    Shader* UseShader(const std::string& name, bool isAnimated, const View& view);
    void SetView(Shader& shader, const View& view) const;
    float ShadowStrength() const;
    bool IsOnTop(const Material& material) const;

    Renderer& renderer_;
    std::unordered_map<std::string, KnownShader> shaders_, animatedShaders_;
    uint64_t picture_ = 0;  // how many have been drawn
    RenderTarget screen_,
        pictures_;  // what is drawn into before it goes to its place, of the screen's size and of others
    RenderTarget mask_, hiddenMask_;
    SunShadow shadow_;
    bool hasShadow_ = false;  // for the camera that is being drawn

    Shown scene_, casters_, outlined_, hidden_;
    FlatBatch flatBatch_;
    std::unique_ptr<GpuMesh> flatMesh_;
    unsigned noVertices_ = 0;
};

}  // namespace engine
