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

constexpr int kHardest = 5;
constexpr float kDim = 0.2f;  // of what it could be harder

}  // namespace

CampaignChallengeDialog::CampaignChallengeDialog() : FGDialog("campaign/Challenge"), challenges_(CollectChallenges()) {
    OnClick("Core/CloseBtn", &CampaignChallengeDialog::Close);
    OnClick("Core/Btn_Left", [this] { Turn(-1); });
    OnClick("Core/Btn_Right", [this] { Turn(1); });
    OnClick("Core/Btn_Start", &CampaignChallengeDialog::Start);
}

void CampaignChallengeDialog::Open() {
    if (HasChallenges()) FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new CampaignChallengeDialog));
}

bool CampaignChallengeDialog::HasChallenges() {
    return !CollectChallenges().empty();
}

std::vector<std::string> CampaignChallengeDialog::CollectChallenges() {
    std::vector<std::string> found;
    for (const auto& [id, entry] : GameFacade::Find<DescFileIndex>()->Entries()) {
        if (id.starts_with("Challenge_") && entry->area == StorageArea::SingleMap) found.push_back(id);
    }
    std::sort(found.begin(), found.end(), [](const std::string& a, const std::string& b) {
        return std::make_pair(DifficultyOf(a), a) < std::make_pair(DifficultyOf(b), b);
    });
    return found;
}

/// "Challenge_TD_3_2" has difficulty 2.
int CampaignChallengeDialog::DifficultyOf(const std::string& mapID) {
    const char* number = mapID.data() + mapID.rfind('_') + 1;
    int difficulty = 1;
    std::from_chars(number, mapID.data() + mapID.size(), difficulty);
    return std::clamp(difficulty, 1, kHardest);
}

void CampaignChallengeDialog::Turn(int pages) {
    current_ = std::clamp(current_ + pages, 0, static_cast<int>(challenges_.size()) - 1);
    RefreshPage();
}

void CampaignChallengeDialog::RefreshPage() {
    ChildNode("Core/Btn_Left").SetActive(current_ > 0);
    ChildNode("Core/Btn_Right").SetActive(current_ + 1 < static_cast<int>(challenges_.size()));
    const std::string& id = challenges_[current_];
    if (auto map = GameFacade::Find<DescFileIndex>()->FindProject(id)) MapInfoPanel::Show(ChildNode("Core/Info"), *map);
    ChildNode("Core/Icon_Win").SetActive(SingleGameProgress::Get().IsLevelFinished(id));
    for (int i = 0; i < kHardest; ++i) {
        Child<UiRect>("Core/Icon_Difficulty/" + std::to_string(i + 1)).SetAlpha(i < DifficultyOf(id) ? 1 : kDim);
    }
}

void CampaignChallengeDialog::Start() {
    Close();
    LevelStartDialog::Open(challenges_[current_]);
}

}  // namespace fg
