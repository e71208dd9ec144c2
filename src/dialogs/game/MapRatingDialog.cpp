#include "dialogs/game/MapRatingDialog.h"

#include "services/backend/MapRatings.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"

namespace fg {

MapRatingDialog::MapRatingDialog(std::string modId) : FGDialog("play/MapRating"), modId_(std::move(modId)) {
    const auto rate = [this](MapRating rating) {
        return [this, rating] {
            MapRatings::Rate(modId_, rating);
            OnOpen();
        };
    };
    OnClick("Core/CloseBtn", &MapRatingDialog::Close);
    OnClick("Core/Buttons/Btn_Like", rate(MapRating::Liked));
    OnClick("Core/Buttons/Btn_Dislike", rate(MapRating::Disliked));
}

void MapRatingDialog::Show(const std::string& modId) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new MapRatingDialog(modId)));
}

void MapRatingDialog::OnOpen() {
    const bool isRated = MapRatings::Of(modId_) != MapRating::None;
    ChildNode("Core/MsgTF_Before").SetActive(!isRated);
    ChildNode("Core/MsgTF_After").SetActive(isRated);
    for (const char* button : {"Core/Buttons/Btn_Like", "Core/Buttons/Btn_Dislike"})
        Child<FGButton>(button).SetInteractable(!isRated);
}

}  // namespace fg
