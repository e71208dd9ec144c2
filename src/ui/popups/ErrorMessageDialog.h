#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Says why a scene could not be entered, and leads back to the welcome menu.
class ErrorMessageDialog final : public FGDialog {
  public:
    /// `code` is what helps those who look for the mistake.
    static void Show(const std::string& code);

    void OnClose() override;

  private:
    explicit ErrorMessageDialog(const std::string& code);
};

}  // namespace fg
