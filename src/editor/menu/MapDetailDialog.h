#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// What can be done with the map as a whole while it is built, and the ways out of the editor.
class MapDetailDialog final : public FGDialog {
  public:
    static void Show();

  private:
    MapDetailDialog();
    void Leave();
    void AskToTry();
};

}  // namespace fg
