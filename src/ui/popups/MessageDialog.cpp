/*
 * Shows a text with two buttons that only close it. The callback waits in onClosed_ for OnClose,
 * so the buttons needn't call it themselves.
 */
#include "ui/popups/MessageDialog.h"

#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

MessageDialog::MessageDialog(const std::string& message, Callback<> onClosed)
    : FGDialog("popups/Message"), onClosed_(std::move(onClosed)) {
    Child<Text>("Core/MsgTF").SetText(message);
    OnClick("Core/OkBtn", &MessageDialog::Close);
    OnClick("Core/CloseBtn", &MessageDialog::Close);
}

void MessageDialog::Show(const std::string& message, Callback<> onClosed) {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new MessageDialog(message, std::move(onClosed))));
}

void MessageDialog::ShowLocalized(const std::string& key, Callback<> onClosed) {
    // The callback is moved on, as Show takes it by value and keeps it.
    Show(Texts::Get().Find(key), std::move(onClosed));
}

}  // namespace fg
