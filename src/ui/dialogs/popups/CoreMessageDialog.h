#pragma once
#include "ui/framework/dialog/FGDialog.h"

namespace fg {

/// Says what the game is busy with. The player can't close it: whoever has shown it does.
class CoreMessageDialog final : public FGDialog {
  public:
    static Ref<CoreMessageDialog> Show(const std::string& message);

    using FGDialog::Close;

  private:
    explicit CoreMessageDialog(const std::string& message);
};

}  // namespace fg
