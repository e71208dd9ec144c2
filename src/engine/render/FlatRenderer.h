#pragma once
#include "engine/objects/Component.h"
#include "engine/render/passes/FlatBatch.h"

namespace engine {

class Fields;
class SortingGroup;

/// Base of everything that is drawn of flat, see-through pieces: sprites, lines, marks on the ground, particles, bars
/// over heads. Drawn by depth level, then by order, then from far to near.
class FlatRenderer : public Component {
  public:
    enum class Depth {
        Ground,  ///< lies on the ground, before anything that stands there
        World,
        OnTop,  ///< nothing hides it, while the feature "OnTopAll" is on
    };

    /// Adds what `view` shows of it.
    virtual void Draw(FlatBatch& batch, const View& view) = 0;
    virtual Bounds WorldBounds() const = 0;

    Depth GetDepth() const { return depth_; }
    void SetDepth(Depth depth) { depth_ = depth; }
    /// Higher is drawn later. A SortingGroup above the node decides first.
    int SortingOrder() const { return sortingOrder_; }
    void SetSortingOrder(int order) { sortingOrder_ = order; }

    void OnEnable() override;
    void OnDisable() override;
    static void DescribeFields(Fields& fields);

  private:
    friend class FlatPass;

    Depth depth_ = Depth::World;
    int sortingOrder_ = 0;
    Ref<SortingGroup> group_;
    uint32_t index_ = 0;   ///< in the renderer's list
    uint64_t number_ = 0;  ///< the later ones are drawn over the earlier ones at the same place
};

/// For templates: Ground, World, OnTop.
bool ReadValue(std::string_view text, FlatRenderer::Depth& out);

/// What is enabled below its node is sorted among others as one thing, with this order and at this place.
class SortingGroup : public Component {
  public:
    int order = 0;
    static void DescribeFields(Fields& fields);
};

}  // namespace engine
