#include "ui/help/TutorialPreviewDialog.h"

#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {
namespace {

Ref<TutorialPreviewDialog> theOpenOne;

}  // namespace

TutorialPreviewDialog::TutorialPreviewDialog(const std::string& imageKey, Callback<> onSeen)
    : FGDialog("popups/TutorialPreview"), onSeen_(std::move(onSeen)) {
    Child<Picture>("Core/Img").SetSprite(Theme::Get().FindSprite(imageKey));
    OnClick("Core/OkBtn", &TutorialPreviewDialog::Close);
    OnClick("Core/CloseBtn", &TutorialPreviewDialog::Close);
}

void TutorialPreviewDialog::Show(const std::string& imageKey, Callback<> onSeen) {
    if (theOpenOne) return theOpenOne->next_.push_back({imageKey, std::move(onSeen)});
    auto dialog = std::make_unique<TutorialPreviewDialog>(imageKey, std::move(onSeen));
    theOpenOne = dialog.get();
    FGDialogManager::Get().OpenPopup(std::move(dialog));
}

void TutorialPreviewDialog::OnClose() {
    theOpenOne = nullptr;
    for (Lesson& lesson : next_) Show(lesson.imageKey, std::move(lesson.onSeen));
    onSeen_();
}

}  // namespace fg
