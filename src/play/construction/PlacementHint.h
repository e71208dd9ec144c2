#pragma once
#include "core/Kinds.h"
#include "play/construction/BuildDragContext.h"

namespace fg {

/// Helps the player while something is being placed: with a button, a text, tiles in colour. Each is a kind in a file
/// of its own, here or in hud/hints, made once for every scene:
///
///     class RotateButtonHint final : public PlacementHint { … };
///     REGISTER_KIND(PlacementHint, RotateButtonHint, "Rotate");
///
/// Between OnPreviewBegin and OnPreviewEnd, which come once each, it may keep the context.
class PlacementHint : public Trackable {
  public:
    /// Lower ones are asked earlier. Whoever looks at what others object to needs more than 0.
    virtual int Priority() const { return 0; }

    /// `root` is a new play/BuildMode, and is destroyed after OnBuildModeExit.
    virtual void OnBuildModeEnter(Node& /*root*/) {}
    virtual void OnBuildModeExit() {}

    /// Whether it has to say anything about this plan; if not, it hears no more of it.
    virtual bool IsRelevant(const BuildDragContext&) const { return true; }
    virtual void OnPreviewBegin(BuildDragContext&) {}
    /// The plan is somewhere else, or the land around it has changed.
    virtual void Refresh(BuildDragContext&) {}
    virtual void Tick() {}
    virtual void OnPreviewEnd() {}
};

}  // namespace fg
