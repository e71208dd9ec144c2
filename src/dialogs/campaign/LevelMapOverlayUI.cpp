#include "core/BackendSettings.h"
#include "core/scene/GameFacade.h"
#include "dialogs/campaign/CampaignChallengeDialog.h"
#include "dialogs/campaign/CampaignLevelMap.h"
#include "dialogs/campaign/CloudSaveDialog.h"
#include "dialogs/campaign/LevelMapTransition.h"
#include "dialogs/campaign/Mono_SingleGame_EachLevel.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "services/SingleGameProgress.h"
#include "ui/popups/FloatingToast.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGToggleButton.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

constexpr const char* kUnlocksTowerDefence = "SingleMap_Defence_Lv2_v1";

EnterMode& Mode() {
    return SceneFlowState::Get().enterArgs.mode;
}

bool IsTowerDefenceOpen() {
    return SingleGameProgress::Get().IsLevelFinished(kUnlocksTowerDefence);
}

}  // namespace

/// What lies over the campaign's board: the way back, how far the player is, the other board and the challenges.
class LevelMapOverlayUI final : public Component {
  public:
    void OnCreate() override {
        ButtonAt(GetNode(), "Safe/Btn_Back").AddListener(this, [] { LevelMapTransition::Back(); });
        auto bind = [this](const char* button, EnterMode mode) {
            Toggle(button).AddOnClickListener(Callback<>(this, [this, mode] { ChooseBoard(mode); }));
        };
        bind("Btn_Defence", EnterMode::OFFICIAL_MAP_DEFENCE);
        bind("Btn_TD", EnterMode::OFFICIAL_MAP_TD);

        ButtonAt(GetNode(), "Safe/BottomGroup/Btn_Challenge").AddListener(this, [] {
            CampaignChallengeDialog::Open();
        });

        Node& cloud = NodeAt(GetNode(), "Safe/Btn_Cloud");
        cloud.SetActive(BackendSettings::Get().HasCloudSaves());
        ButtonAt(cloud, "").AddListener(this, [] { CloudSaveDialog::Open(); });

        GameFacade::Find<CampaignLevelMap>()->onBuilt.Add(this, &LevelMapOverlayUI::Refresh);
        Refresh();
    }

  private:
    FGToggleButton& Toggle(const std::string& button) {
        return Widget<FGToggleButton>(GetNode(), "Safe/BottomGroup/" + button);
    }

    void ChooseBoard(EnterMode mode) {
        if (mode == Mode()) return;
        if (mode == EnterMode::OFFICIAL_MAP_TD && !IsTowerDefenceOpen())
            return FloatingToast::ShowProblem("Manual/Toast_TD_Level_Lock");
        Mode() = mode;
        LevelMapTransition::Enter();
    }

    void Refresh() {
        const bool isTd = Mode() == EnterMode::OFFICIAL_MAP_TD;
        Toggle("Btn_Defence").SetIsSelected(!isTd);
        Toggle("Btn_TD").SetIsSelected(isTd);
        Widget<Picture>(GetNode(), "Safe/BottomGroup/Btn_TD/Icon")
            .SetSprite(Theme::Get().FindSprite(isTd || IsTowerDefenceOpen() ? "icon/ghost" : "icon/lock"));
        Widget<Text>(GetNode(), "Safe/Title").SetKey(isTd ? "Campaign/TowerDefence" : "Campaign/Defence");

        const auto& levels = GameFacade::Find<CampaignLevelMap>()->Levels();
        const auto won = std::count_if(levels.begin(), levels.end(), [](const auto* level) {
            return SingleGameProgress::Get().IsLevelFinished(level->MapID());
        });
        Widget<Text>(GetNode(), "Safe/Won")
            .SetText(fmt::format(fmt::runtime(Texts::Get().Find("Campaign/Won")), won, levels.size()));
    }
};
REGISTER_COMPONENT(LevelMapOverlayUI);

}  // namespace fg
