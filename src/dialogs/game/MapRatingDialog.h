#pragma once
#include <string>

#include "ui/dialog/FGDialog.h"

namespace fg {

/// Asks the player once what they think of the map that they play.
class MapRatingDialog final : public FGDialog {
  public:
    static void Show(const std::string& modId);

    void OnOpen() override;

  private:
    explicit MapRatingDialog(std::string modId);

    const std::string modId_;
};

}  // namespace fg
