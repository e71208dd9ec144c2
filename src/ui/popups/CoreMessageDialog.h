#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Says what the game is busy with. Whoever has shown it closes it.
class CoreMessageDialog final : public FGDialog {
  public:
    /// With `onCancel` the player is offered to end the wait, and that is what it is for.
    static Ref<CoreMessageDialog> Show(const std::string& message, Callback<> onCancel = {});

    using FGDialog::Close;

  private:
    CoreMessageDialog(const std::string& message, const Callback<>& onCancel);
};

}  // namespace fg
