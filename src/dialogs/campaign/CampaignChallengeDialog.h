#pragma once
#include <string>
#include <vector>

#include "ui/dialog/FGDialog.h"

namespace fg {

/// Pages through the game's challenges, maps apart from the campaign's road, the easiest first.
class CampaignChallengeDialog final : public FGDialog {
  public:
    static void Open();
    static bool HasChallenges();

    /// From 1 to 5, as the map's id says.
    static int DifficultyOf(const std::string& mapID);

    void OnOpen() override { RefreshPage(); }

  private:
    CampaignChallengeDialog();
    static std::vector<std::string> CollectChallenges();
    void RefreshPage();
    void Turn(int pages);
    void Start();

    std::vector<std::string> challenges_;
    int current_ = 0;
};

}  // namespace fg
