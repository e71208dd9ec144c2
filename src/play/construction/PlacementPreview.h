#pragma once
#include <vector>

#include "engine/objects/ComponentType.h"
#include "play/construction/PlacementHint.h"

namespace engine {
class MeshRenderer;
}

namespace fg {

class BuildPreviewResponderList;
struct PointerRayData;

/// Shows a plan on the land, green or red, as a building that the player drags from tile to tile. It is there for as
/// long as this object is, and so are its hints. What it moves isn't seen meanwhile.
class PlacementPreview : public Trackable {
  public:
    /// Null, and logged, when there is nothing to show for it.
    static std::unique_ptr<PlacementPreview> Open(const BuildPlan& plan, const BuildPreviewResponderList& hints);
    ~PlacementPreview() override;

    BuildDragContext& Context() { return context_; }
    /// Whether it may stand here, as the land is now.
    bool IsPlaceable();

    void MoveTo(IVec2 tile);

    /// Every frame.
    void Tick();

  private:
    PlacementPreview(const BuildPlan& plan, const Node& model);

    void ShowModel(const Node& model);
    void OnDragMove(const PointerRayData& drag);
    void MarkDirty() { context_.needsRefresh = true; }
    void Refresh();
    void Place();
    void Paint();

    BuildDragContext context_;
    const IVec2 size_;
    std::vector<PlacementHint*> hints_;
    std::vector<MeshRenderer*> meshes_;
    uint32_t checkedFog_ = 0;  ///< FogOfWarManager::LocalVersion
};

}  // namespace fg
