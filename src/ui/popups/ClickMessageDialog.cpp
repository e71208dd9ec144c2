/*
 * Fills a popup with a text and lets its one button close it; ShowLocalized only looks the key up
 * first.
 */
#include "ui/popups/ClickMessageDialog.h"

#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "engine/ui/widget/Button.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

ClickMessageDialog::ClickMessageDialog(const std::string& message) : FGDialog("popups/ClickMessage") {
    Child<Text>("Core/MsgTF").SetText(message);
    Child<Button>("Core/CloseBtn").onClick.Add(this, &ClickMessageDialog::Close);
}

void ClickMessageDialog::Show(const std::string& message) {
    // The constructor is private, so std::make_unique can't reach it.
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new ClickMessageDialog(message)));
}

void ClickMessageDialog::ShowLocalized(const std::string& key) {
    Show(Texts::Get().Find(key));
}

}  // namespace fg
