#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Offers to open a game on a map that has just been installed.
class QuickPlayDialog final : public FGDialog {
  public:
    static void Open(const std::string& mapId);

  private:
    explicit QuickPlayDialog(const std::string& mapId);
};

}  // namespace fg
