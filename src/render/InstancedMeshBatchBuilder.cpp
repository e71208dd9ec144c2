#include "render/InstancedMeshBatchBuilder.h"

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace fg {
namespace {

constexpr float kShadowReach = 4;  // tiles from which a shadow can fall into the picture

}  // namespace

void InstancedMeshBatchBuilder::Refresh(const std::vector<StillPiece>& pieces) {
    batches_.clear();
    bounds_ = {Vec3(1e9f), Vec3(-1e9f)};
    for (const StillPiece& piece : pieces) {
        auto found =
            std::find_if(batches_.begin(), batches_.end(), [&](auto& batch) { return batch.mesh == piece.mesh; });
        if (found == batches_.end()) found = batches_.insert(found, {piece.mesh, std::make_shared<StillCopies>()});
        found->copies->Add(*piece.mesh, piece.place);
        float radius =
            glm::length(glm::max(glm::abs(piece.mesh->LocalBounds().min), glm::abs(piece.mesh->LocalBounds().max)));
        bounds_.Include(Vec3(piece.place[3]) - radius);
        bounds_.Include(Vec3(piece.place[3]) + radius);
    }
    if (!castsShadow_) return;
    bounds_.min -= kShadowReach;
    bounds_.max += kShadowReach;
}

void InstancedMeshBatchBuilder::Show(float share) const {
    const Camera* camera = Camera::Main();
    if (batches_.empty() || share <= 0 || !camera || !camera->IsBoxInView(bounds_)) return;
    for (const Batch& batch : batches_) {
        auto count = static_cast<size_t>(static_cast<float>(batch.copies->instances.size()) * share);
        Renderer::Get().ShowOnce(batch.mesh, material_, batch.copies, count, castsShadow_);
    }
}

}  // namespace fg
