#pragma once
#include <memory>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/passes/View.h"

namespace engine {

class MeshRenderer;

/// Copies of one mesh that stay where they are.
struct StillCopies {
    std::vector<ModelInstance> instances;
    std::vector<Vec4> spheres;  ///< centre and radius in the world

    void Add(const Mesh& mesh, const Mat4& place);
};

/// All copies that one draw call shows, a slot each in all lists.
struct MeshBatch {
    /// The first `count` of somebody's copies, for one frame; on the first layer.
    struct Passing {
        std::shared_ptr<const StillCopies> copies;
        size_t count;
    };

    std::shared_ptr<Mesh> mesh;
    std::shared_ptr<Material> material;
    bool castsShadow = true;
    bool receivesShadow = true;

    std::vector<ModelInstance> instances;
    std::vector<Vec4> spheres;     ///< centre and radius in the world
    std::vector<uint32_t> layers;  ///< the bit of the node's layer, see Layers
    std::vector<uint32_t> passes;  ///< MeshRenderer::RenderingLayers
    std::vector<uint8_t> isStale;  ///< the place has to be read again
    std::vector<MeshRenderer*> renderers;
    bool hasStale = false;
    uint32_t meshVersion = 0;
    std::vector<Passing> passing;
};

/// Sorts all meshes of the scene into batches, and finds what a view shows of them. Works without a GPU.
class MeshBatches {
  public:
    /// What to draw of one batch: `count` instances from `first` on in the list that Collect filled.
    struct Visible {
        MeshBatch* batch;
        size_t first;
        size_t count;
        bool isCoarse;  ///< the mesh's coarse form is enough
    };
    struct Choice {
        uint32_t layers = ~0u;
        uint32_t passes = ~0u;
        bool onlyShadowCasters = false;  ///< in their coarse forms
        float coarseBelow = 0;           ///< pixels of an orthographic view: lower figures are shown by theirs, too
    };

    void Add(MeshRenderer& renderer);
    void Remove(MeshRenderer& renderer);

    /// Copies without nodes, until ClearPassing.
    void AddPassing(const std::shared_ptr<Mesh>& mesh, const std::shared_ptr<Material>& material,
                    MeshBatch::Passing copies, bool castsShadow);
    void ClearPassing();
    /// Lets go of meshes that only batches without copies know any more.
    void DropForgotten();

    /// Reads the places of all that moved; before the first Collect of a frame.
    void Update();
    /// Replaces what the lists hold. Allocates only while they grow.
    void Collect(const View& view, const Choice& choice, std::vector<Visible>& out,
                 std::vector<ModelInstance>& instances) const;

  private:
    static std::unique_ptr<MeshBatch> MakeBatch(std::shared_ptr<Mesh> mesh, std::shared_ptr<Material> material);
    MeshBatch& BatchOf(const MeshRenderer& renderer);
    static void ReadPlace(MeshBatch& batch, size_t slot);

    std::vector<std::unique_ptr<MeshBatch>> batches_;
    std::vector<std::unique_ptr<MeshBatch>> passing_;
};

}  // namespace engine
