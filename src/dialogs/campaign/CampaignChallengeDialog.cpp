#include "dialogs/campaign/CampaignChallengeDialog.h"

#include <charconv>

#include "core/scene/GameFacade.h"
#include "dialogs/campaign/LevelStartDialog.h"
#include "dialogs/campaign/MapInfoPanel.h"
#include "engine/ui/layout/UiRect.h"
#include "services/SingleGameProgress.h"
#include "services/maps/DescFileIndex.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {
namespace {

/// In the order in which players leaf through them.
constexpr const char* kChallenges[] = {"Challenge_Def_1_1", "Challenge_TD_1_2", "Challenge_Def_2_1",
                                       "Challenge_Def_3_2", "Challenge_TD_2_2", "Challenge_TD_3_2",
                                       "Challenge_Def_4_3", "Challenge_TD_4_3", "Challenge_Def_5_4",
                                       "Challenge_TD_5_4",  "Challenge_Def_6_4"};
constexpr int kHardest = 5;
constexpr float kDim = 0.2f;  // of what it could be harder

/// "Challenge_TD_3_2" has difficulty 2.
int DifficultyOf(const std::string& mapID) {
    const char* number = mapID.data() + mapID.rfind('_') + 1;
    int difficulty = 1;
    std::from_chars(number, mapID.data() + mapID.size(), difficulty);
    return std::clamp(difficulty, 1, kHardest);
}

}  // namespace

CampaignChallengeDialog::CampaignChallengeDialog() : FGDialog("campaign/Challenge") {
    OnClick("Core/CloseBtn", &CampaignChallengeDialog::Close);
    OnClick("Core/Btn_Left", [this] { Turn(-1); });
    OnClick("Core/Btn_Right", [this] { Turn(1); });
    OnClick("Core/Btn_Start", &CampaignChallengeDialog::Start);
}

void CampaignChallengeDialog::Open() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new CampaignChallengeDialog));
}

void CampaignChallengeDialog::Turn(int pages) {
    current_ = std::clamp(current_ + pages, 0, static_cast<int>(std::size(kChallenges)) - 1);
    RefreshPage();
}

void CampaignChallengeDialog::RefreshPage() {
    ChildNode("Core/Btn_Left").SetActive(current_ > 0);
    ChildNode("Core/Btn_Right").SetActive(current_ + 1 < static_cast<int>(std::size(kChallenges)));
    const std::string id = kChallenges[current_];
    if (auto map = GameFacade::Find<DescFileIndex>()->FindProject(id)) MapInfoPanel::Show(ChildNode("Core/Info"), *map);
    ChildNode("Core/Icon_Win").SetActive(SingleGameProgress::Get().IsLevelFinished(id));
    for (int i = 0; i < kHardest; ++i) {
        Child<UiRect>("Core/Icon_Difficulty/" + std::to_string(i + 1)).SetAlpha(i < DifficultyOf(id) ? 1 : kDim);
    }
}

void CampaignChallengeDialog::Start() {
    Close();
    LevelStartDialog::Open(kChallenges[current_]);
}

}  // namespace fg
