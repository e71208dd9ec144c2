#pragma once
#include "engine/tween/Tween.h"
#include "ui/dialog/IDialogTransition.h"

namespace fg {

/// The panel pops up and shrinks away, quickly.
class WindowTransition_Default final : public IDialogTransition {
  public:
    void Bind(UiRect& core) override;
    void PlayOpen() override;
    void PlayClose(Callback<> onDone) override;

  private:
    Ref<Node> target_;
    Tween opening_, closing_;
    Callback<> onCloseDone_;
};

}  // namespace fg
