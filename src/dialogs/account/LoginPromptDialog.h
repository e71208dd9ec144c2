#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// The store wants to know the player before they can go on. Closing it begins the login.
class LoginPromptDialog final : public FGDialog {
  public:
    static void Show();

    void OnClose() override;

  private:
    LoginPromptDialog();
};

}  // namespace fg
