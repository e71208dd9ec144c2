/*
 * Shows a text in a popup that either of its two buttons closes. It takes no callback and returns
 * nothing, so the caller goes on without learning of the closing.
 */
#include "ui/popups/OkMessageDialog.h"

#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

OkMessageDialog::OkMessageDialog(const std::string& message) : FGDialog("popups/OkMessage") {
    Child<Text>("Core/MsgTF").SetText(message);
    OnClick("Core/OkBtn", &OkMessageDialog::Close);
    OnClick("Core/CloseBtn", &OkMessageDialog::Close);
}

void OkMessageDialog::Show(const std::string& message) {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new OkMessageDialog(message)));
}

void OkMessageDialog::ShowLocalized(const std::string& key) {
    Show(Texts::Get().Find(key));
}

}  // namespace fg
