#include "engine/render/passes/FlatPass.h"

#include <tuple>

#include "engine/objects/Node.h"

namespace engine {

void FlatPass::Add(FlatRenderer& renderer) {
    renderer.index_ = static_cast<uint32_t>(renderers_.size());
    renderer.number_ = nextNumber_++;
    renderers_.push_back(&renderer);
}

void FlatPass::Remove(FlatRenderer& renderer) {
    renderers_.back()->index_ = renderer.index_;
    renderers_[renderer.index_] = renderers_.back();
    renderers_.pop_back();
}

void FlatPass::Collect(const View& view, uint32_t layers, FlatRenderer::Depth depth, FlatBatch& batch) {
    batch.Clear();
    visible_.clear();
    auto distance = [&](Vec3 point) { return glm::dot(point - view.position, view.forward); };
    for (FlatRenderer* renderer : renderers_) {
        const Node& node = renderer->GetNode();
        if (renderer->GetDepth() != depth || !(1u << node.Layer() & layers)) continue;
        Bounds bounds = renderer->WorldBounds();
        if (!view.IsBoxInView(bounds)) continue;
        const int order = renderer->SortingOrder();
        const float away = distance(bounds.Center());
        if (const SortingGroup* group = renderer->group_.Get()) {
            visible_.push_back({renderer, group->order, distance(group->GetNode().Position()), order, away});
        } else {
            visible_.push_back({renderer, order, away, 0, away});
        }
    }
    std::sort(visible_.begin(), visible_.end(), [](const Entry& a, const Entry& b) {
        return std::tuple(a.groupOrder, -a.groupDistance, a.order, -a.distance, a.renderer->number_) <
               std::tuple(b.groupOrder, -b.groupDistance, b.order, -b.distance, b.renderer->number_);
    });
    for (const Entry& entry : visible_) entry.renderer->Draw(batch, view);
}

}  // namespace engine
