#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Asks the player whether something shall be done:
///
///     ConfirmDialog::ShowLocalized("Manual/ConfirmSave", {this, &Editor::Save});
///
/// The text table says what its buttons do: KEY/Yes and KEY/No, in place of OK and Cancel. With KEY/Lose instead of
/// KEY/Yes the button warns, for something will be gone. With KEY/Drop instead of KEY/No that button gives something
/// up, and whoever closes the question does neither.
class ConfirmDialog final : public FGDialog {
  public:
    ConfirmDialog(const std::string& message, const std::string& answers, Callback<> onConfirm, Callback<> onCancel);
    static void Show(const std::string& message, Callback<> onConfirm = {}, Callback<> onCancel = {});
    /// `key` is one of the text table; `name` takes the place of {} in it.
    static void ShowLocalized(const std::string& key, Callback<> onConfirm = {}, Callback<> onCancel = {},
                              const std::string& name = "");

    bool IsForReading() const override { return true; }

    using FGDialog::Close;  ///< when the question has become pointless

  private:
    void Label(const std::string& button, const std::string& key);
    void Answer(const Callback<>& callback);
};

}  // namespace fg
