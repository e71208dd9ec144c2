#pragma once
#include "engine/objects/Ref.h"
#include "ui/dialog/IDialogTransition.h"

namespace fg {

/// The panel comes from the right edge, and leaves there.
class SlideInTransition final : public IDialogTransition {
  public:
    void Bind(UiRect& core) override { core_ = &core; }
    void PlayOpen() override;
    void PlayClose(Callback<> onDone) override;

  private:
    Ref<UiRect> core_;
};

}  // namespace fg
