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
    MeshData combined;
    size_t vertices = 0, indices = 0;
    for (const StillPiece& piece : pieces) {
        vertices += piece.mesh->Data().vertices.size();
        indices += piece.mesh->Data().indices.size();
    }
    combined.vertices.reserve(vertices);
    combined.indices.reserve(indices);
    for (const StillPiece& piece : pieces) combined.Append(piece.mesh->Data(), piece.place);
    mesh_->SetData(std::move(combined));
    if (renderer_) renderer_->GetNode().SetActive(!pieces.empty());
}

}  // namespace fg
