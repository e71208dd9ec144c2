#include "ui/dialog/FGDialog.h"

#include "engine/objects/Templates.h"
#include "ui/widget/FGButton.h"

namespace fg {

FGDialog::FGDialog(const std::string& templateName) {
    Node* made = Instantiate(templateName);
    hasTemplate_ = made != nullptr;
    root_ = made ? made : &Node::Make(templateName);  // so that the dialog's constructor can go on
}

/// The nodes of one that never came to a window.
FGDialog::~FGDialog() {
    if (root_) root_->Destroy();
}

void FGDialog::Close() {
    if (isClosing_ || closeAction_.IsEmpty()) return;
    isClosing_ = true;
    closeAction_();
}

void FGDialog::AddClick(std::string_view path, Callback<> listener) {
    ButtonAt(*root_, path).AddListener(std::move(listener));
}

}  // namespace fg
