#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Who plays: the name that others see, and what can be done with the account.
class AccountDialog final : public FGDialog {
  public:
    static void Show();

    void OnOpen() override;

  private:
    AccountDialog();
    void AskForName();
};

}  // namespace fg
