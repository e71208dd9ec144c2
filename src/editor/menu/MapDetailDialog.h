#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// What can be done with the map as a whole while it is built.
class MapDetailDialog final : public FGDialog {
  public:
    static void Show();

  private:
    MapDetailDialog();
};

}  // namespace fg
