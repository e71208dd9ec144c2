#pragma once
#include "ui/framework/dialog/FGDialog.h"

namespace fg {

/// Greets the player, and leads to the game's page in the store that it came from.
class OkDialog final : public FGDialog {
  public:
    static void Show();

  private:
    OkDialog();
    void OpenStorePage();
};

}  // namespace fg
