#include "render/MeshCombiner.h"

#include "engine/objects/ComponentType.h"
#include "engine/objects/Node.h"
#include "engine/render/MeshRenderer.h"

namespace fg {

MeshCombiner::MeshCombiner(Node& parent, std::shared_ptr<Material> material) : mesh_(std::make_shared<Mesh>()) {
    renderer_ = &Node::Make("Combined", &parent).Add<MeshRenderer>();
    renderer_->SetMaterial(std::move(material));
    renderer_->SetMesh(mesh_);
}

MeshCombiner::~MeshCombiner() {
    if (renderer_) renderer_->GetNode().Destroy();
}

void MeshCombiner::Refresh(const std::vector<StillPiece>& pieces) {
    size_t vertices = 0, indices = 0;
    for (const StillPiece& piece : pieces) {
        vertices += piece.mesh->Data().vertices.size();
        indices += piece.mesh->Data().indices.size();
    }
    MeshData combined = mesh_->TakeData();
    combined.vertices.clear();
    combined.indices.clear();
    combined.vertices.reserve(vertices);
    combined.indices.reserve(indices);
    for (const StillPiece& piece : pieces) Add(piece, combined);
    mesh_->SetData(std::move(combined));
    if (renderer_) renderer_->GetNode().SetActive(!pieces.empty());
}

/// MeshData::Append for pieces that are turned and scaled evenly, which is several times as fast.
void MeshCombiner::Add(const StillPiece& piece, MeshData& combined) {
    const glm::mat3 turn(piece.place);
    const Vec3 position(piece.place[3]);
    const float straight = 1 / glm::length(turn[0]);
    const auto first = static_cast<uint32_t>(combined.vertices.size());
    for (const Vertex& vertex : piece.mesh->Data().vertices) {
        Vertex& copy = combined.vertices.emplace_back(vertex);
        copy.position = turn * vertex.position + position;
        copy.normal = turn * vertex.normal * straight;
    }
    for (uint32_t index : piece.mesh->Data().indices) combined.indices.push_back(first + index);
}

}  // namespace fg
