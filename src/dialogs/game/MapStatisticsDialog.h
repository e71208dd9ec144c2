#pragma once
#include <string>

#include "ui/dialog/FGDialog.h"

namespace fg {

/// Shows the author of a map what they have proven on it.
class MapStatisticsDialog final : public FGDialog {
  public:
    static void Show(const std::string& modId);

  private:
    explicit MapStatisticsDialog(const std::string& modId);
};

}  // namespace fg
