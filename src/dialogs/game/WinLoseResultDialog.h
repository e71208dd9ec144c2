#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Tells the player that the game is won, or lost, and leads back to where it was begun.
class WinLoseResultDialog final : public FGDialog {
  public:
    /// An endless game ends with a ResultSummaryDialog instead. After a victory one can go on into it from here.
    static void Show(bool isWin);

  private:
    explicit WinLoseResultDialog(bool isWin);
    void GoOnEndlessly();
};

}  // namespace fg
