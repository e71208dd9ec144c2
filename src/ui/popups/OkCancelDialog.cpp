/*
 * Asks a question with two outcomes: cancelling requests the end of the program and leaves the
 * window up, while accepting calls back first and then closes it.
 */
#include "ui/popups/OkCancelDialog.h"

#include "engine/app/Engine.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

OkCancelDialog::OkCancelDialog(Callback<> onAccept) : FGDialog("popups/FirstQuestion") {
    OnClick("Core/CancelBtn", [] { Engine::Get().RequestQuit(); });
    OnClick("Core/OkBtn", [this, onAccept] {
        onAccept();
        Close();
    });
}

void OkCancelDialog::Show(Callback<> onAccept) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new OkCancelDialog(std::move(onAccept))));
}

}  // namespace fg
