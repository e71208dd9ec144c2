#pragma once
#include "engine/tween/Tween.h"
#include "ui/dialog/IDialogTransition.h"

namespace fg {

/// Rectangles fall in from above the screen and rise out of it. In the dialog's template they rest at anchored (0, 0).
class DropInTransition : public IDialogTransition {
  public:
    void Bind(UiRect& core) override;
    void PlayOpen() override;
    void PlayClose(Callback<> onDone) override;

  protected:
    /// Paths from the panel; "" is the panel itself.
    DropInTransition(std::vector<std::string> paths, float openDelay)
        : paths_(std::move(paths)), openDelay_(openDelay) {}

  private:
    void EndMoves();

    std::vector<std::string> paths_;
    float openDelay_;
    std::vector<Ref<UiRect>> targets_;
    std::vector<Tween> moves_;
};

/// The whole panel, so many seconds after the window has opened.
class DropInCoreTransition final : public DropInTransition {
  public:
    explicit DropInCoreTransition(float openDelay = 0) : DropInTransition({""}, openDelay) {}
};

/// What is in the panel's child "Wrap", a moment after the window has opened.
class DropInWrapTransition final : public DropInTransition {
  public:
    DropInWrapTransition() : DropInTransition({"Wrap"}, 0.25f) {}
};

/// Four groups together, a moment after the window has opened.
class DropInGroupsTransition final : public DropInTransition {
  public:
    DropInGroupsTransition()
        : DropInTransition({"Group_0/Wrap", "Group_1/Wrap", "Group_2/Wrap", "Group_3/Wrap"}, 0.25f) {}
};

}  // namespace fg
