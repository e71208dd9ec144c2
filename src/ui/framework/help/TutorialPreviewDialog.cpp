#include "ui/framework/help/TutorialPreviewDialog.h"

#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "ui/framework/dialog/FGDialogManager.h"

namespace fg {

TutorialPreviewDialog::TutorialPreviewDialog(const std::string& imageKey, Callback<> onClosed)
    : FGDialog("popups/TutorialPreview"), onClosed_(std::move(onClosed)) {
    Child<Picture>("Core/Img").SetSprite(Theme::Get().FindSprite(imageKey));
    OnClick("Core/OkBtn", &TutorialPreviewDialog::Close);
    OnClick("Core/CloseBtn", &TutorialPreviewDialog::Close);
}

void TutorialPreviewDialog::Show(const std::string& imageKey, Callback<> onClosed) {
    FGDialogManager::Get().OpenPopup(std::make_unique<TutorialPreviewDialog>(imageKey, std::move(onClosed)));
}

}  // namespace fg
