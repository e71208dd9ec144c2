#pragma once
#include "engine/render/passes/MeshBatches.h"
#include "render/ITerrainChunkRenderer.h"

namespace engine {
class Material;
}

namespace fg {

/// Draws copies of each mesh, together with those of all others that do the same: as many draw calls as there are
/// different meshes. It costs nothing while it is out of sight.
class InstancedMeshBatchBuilder final : public ITerrainChunkRenderer {
  public:
    explicit InstancedMeshBatchBuilder(std::shared_ptr<Material> material, bool castsShadow = true)
        : material_(std::move(material)), castsShadow_(castsShadow) {}

    void Refresh(const std::vector<StillPiece>& pieces) override;
    void Tick() override { Show(1); }
    /// The same for a part of the copies, from 0 to 1.
    void Show(float share) const;

  private:
    struct Batch {
        std::shared_ptr<Mesh> mesh;
        std::shared_ptr<StillCopies> copies;
    };

    std::shared_ptr<Material> material_;
    bool castsShadow_;
    Bounds bounds_;
    std::vector<Batch> batches_;
};

}  // namespace fg
