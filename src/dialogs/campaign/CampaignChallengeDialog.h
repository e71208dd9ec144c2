#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Pages through the game's challenges, maps apart from the campaign's road.
class CampaignChallengeDialog final : public FGDialog {
  public:
    static void Open();

    void OnOpen() override { RefreshPage(); }

  private:
    CampaignChallengeDialog();
    void RefreshPage();
    void Turn(int pages);
    void Start();

    int current_ = 0;
};

}  // namespace fg
