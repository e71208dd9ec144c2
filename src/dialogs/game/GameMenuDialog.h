#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// What the player can do outside of the game that runs: save it, go on with another save, change settings, leave. The
/// game of whoever plays alone waits meanwhile.
class GameMenuDialog final : public FGDialog {
  public:
    static void Show();

    ~GameMenuDialog() override;

  private:
    GameMenuDialog();
    void AskToLoad();
    void Load();
    void AskToLeave();
};

}  // namespace fg
