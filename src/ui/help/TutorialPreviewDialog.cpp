#include "ui/help/TutorialPreviewDialog.h"

#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {
namespace {

Ref<TutorialPreviewDialog> theOpenOne;

}  // namespace

TutorialPreviewDialog::TutorialPreviewDialog() : FGDialog("popups/TutorialPreview") {
    OnClick("Core/OkBtn", &TutorialPreviewDialog::GoOn);
    OnClick("Core/CloseBtn", &TutorialPreviewDialog::GoOn);
}

void TutorialPreviewDialog::Show(const std::string& imageKey, Callback<> onSeen) {
    Lesson lesson{imageKey, std::move(onSeen)};
    if (theOpenOne) return theOpenOne->next_.push_back(std::move(lesson));
    auto dialog = std::make_unique<TutorialPreviewDialog>();
    theOpenOne = dialog.get();
    dialog->Explain(std::move(lesson));
    FGDialogManager::Get().OpenPopup(std::move(dialog));
}

void TutorialPreviewDialog::Explain(Lesson lesson) {
    Child<Picture>("Core/Img").SetSprite(Theme::Get().FindSprite(lesson.imageKey));
    onSeen_ = std::move(lesson.onSeen);
}

void TutorialPreviewDialog::GoOn() {
    if (next_.empty()) {
        theOpenOne = nullptr;
        return Close();
    }
    const Callback<> onSeen = std::move(onSeen_);
    Explain(std::move(next_.front()));
    next_.pop_front();
    onSeen();
}

}  // namespace fg
