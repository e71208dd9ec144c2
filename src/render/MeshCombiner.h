#pragma once
#include "engine/objects/Ref.h"
#include "render/ITerrainChunkRenderer.h"

namespace engine {
class Material;
class MeshRenderer;
class Node;
struct MeshData;
}  // namespace engine

namespace fg {

/// Bakes all pieces into one mesh: a single draw call, whatever they are.
class MeshCombiner final : public ITerrainChunkRenderer {
  public:
    MeshCombiner(Node& parent, std::shared_ptr<Material> material);
    ~MeshCombiner() override;

    void Refresh(const std::vector<StillPiece>& pieces) override;

  private:
    static void Add(const StillPiece& piece, MeshData& combined);

    std::shared_ptr<Mesh> mesh_;
    Ref<MeshRenderer> renderer_;
};

}  // namespace fg
