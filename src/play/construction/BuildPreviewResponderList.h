#pragma once
#include <memory>
#include <vector>

#include "play/construction/PlacementHint.h"

namespace fg {

/// All hints of a scene, with the part of the interface that they share.
class BuildPreviewResponderList {
  public:
    BuildPreviewResponderList();
    ~BuildPreviewResponderList() { OnBuildModeExit(); }

    void OnBuildModeEnter();
    void OnBuildModeExit();

    /// Those for this plan, in the order in which they are to be asked.
    std::vector<PlacementHint*> GetResponders(const BuildDragContext& context) const;

  private:
    std::vector<std::unique_ptr<PlacementHint>> hints_;  ///< by priority
    Ref<Node> root_;
    bool isInBuildMode_ = false;
};

}  // namespace fg
