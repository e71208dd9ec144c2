#pragma once
#include "ui/framework/dialog/FGDialog.h"

namespace fg {

/// What the player can set; every change holds at once.
class SettingsDialog final : public FGDialog {
  public:
    static void Show();

  private:
    SettingsDialog();
};

}  // namespace fg
