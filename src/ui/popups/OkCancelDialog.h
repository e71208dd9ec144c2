#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// What a new player is asked once: whether this game may keep its files here. Saying no ends the program.
class OkCancelDialog final : public FGDialog {
  public:
    static void Show(Callback<> onAccept);

  private:
    explicit OkCancelDialog(Callback<> onAccept);
};

}  // namespace fg
