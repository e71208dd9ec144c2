#pragma once
#include <vector>

#include "engine/render/FlatRenderer.h"

namespace engine {

/// All running flat renderers, and their triangles in the order in which a view has to draw them.
class FlatPass {
  public:
    void Add(FlatRenderer& renderer);
    void Remove(FlatRenderer& renderer);

    /// Replaces what `batch` holds by the triangles of one depth level.
    void Collect(const View& view, uint32_t layers, FlatRenderer::Depth depth, FlatBatch& batch);

  private:
    struct Entry {
        FlatRenderer* renderer;
        int groupOrder;
        float groupDistance;
        int order;
        float distance;
    };

    std::vector<FlatRenderer*> renderers_;
    uint64_t nextNumber_ = 0;
    std::vector<Entry> visible_;
};

}  // namespace engine
