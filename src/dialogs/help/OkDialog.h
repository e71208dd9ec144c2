#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// The news of the game. It leads to the game's page in the store that it came from, if there is one.
class OkDialog final : public FGDialog {
  public:
    static void Show();
    /// Once in a run of the program, to players who have agreed to the terms.
    static void ShowOnFirstVisit();

  private:
    OkDialog();
    void Leave();
};

}  // namespace fg
