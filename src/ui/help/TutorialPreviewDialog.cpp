#include "ui/help/TutorialPreviewDialog.h"

#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {
namespace {

Ref<TutorialPreviewDialog> theOpenOne;

}  // namespace

TutorialPreviewDialog::TutorialPreviewDialog() : FGDialog("popups/TutorialPreview") {
    OnClick("Core/OkBtn", &TutorialPreviewDialog::Leave);
    OnClick("Core/CloseBtn", &TutorialPreviewDialog::Leave);
}

void TutorialPreviewDialog::Show(const std::string& imageKey, Callback<> onClosed) {
    if (theOpenOne) return theOpenOne->Explain(imageKey, std::move(onClosed));
    auto dialog = std::make_unique<TutorialPreviewDialog>();
    theOpenOne = dialog.get();
    dialog->Explain(imageKey, std::move(onClosed));
    FGDialogManager::Get().OpenPopup(std::move(dialog));
}

void TutorialPreviewDialog::Explain(const std::string& imageKey, Callback<> onClosed) {
    Child<Picture>("Core/Img").SetSprite(Theme::Get().FindSprite(imageKey));
    onClosed_ = std::move(onClosed);
}

void TutorialPreviewDialog::Leave() {
    theOpenOne = nullptr;
    Close();
}

}  // namespace fg
