#pragma once
#include "ui/framework/dialog/FGDialog.h"

namespace fg {

/// Tells the player who leaves a game before its end whether it is kept, and leads back to where it was begun.
class GameLeftDialog final : public FGDialog {
  public:
    /// An endless game ends with a ResultSummaryDialog instead.
    static void Show(bool isKept);

  private:
    explicit GameLeftDialog(bool isKept);
};

}  // namespace fg
