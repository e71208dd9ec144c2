#pragma once
#include "ui/framework/dialog/FGDialog.h"

namespace fg {

/// Asks the player whether something shall be done:
///
///     ConfirmDialog::ShowLocalized("Manual/ConfirmSave", {this, &Editor::Save});
class ConfirmDialog final : public FGDialog {
  public:
    ConfirmDialog(const std::string& message, Callback<> onConfirm, Callback<> onCancel);
    static void Show(const std::string& message, Callback<> onConfirm = {}, Callback<> onCancel = {});
    /// `key` is one of the text table.
    static void ShowLocalized(const std::string& key, Callback<> onConfirm = {}, Callback<> onCancel = {});

  private:
    void Answer(const Callback<>& callback);
};

}  // namespace fg
