#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Says goodbye to the player who leaves a game before its end, and whether it is kept. Until then they can stay.
class GameLeftDialog final : public FGDialog {
  public:
    static void Show();

  private:
    GameLeftDialog();
};

}  // namespace fg
