#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Tells the player that the game is won, or lost, and leads back to where it was begun.
class WinLoseResultDialog final : public FGDialog {
  public:
    /// An endless game ends with a ResultSummaryDialog instead. After a victory one can go on into it from here.
    /// Whoever leaves a game before its end is shown a defeat, and reads whether it is kept.
    static void Show(bool isWin);
    /// Leaves a game in which the player has won or lost. Whoever hosts is asked first, as long as a friend still
    /// plays, and may watch: then `onStay` is called.
    static void Leave(Callback<> onStay);

  private:
    explicit WinLoseResultDialog(bool isWin);
    void GoOnEndlessly();
};

}  // namespace fg
