#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/schema/InfluenceData.h"
#include "dialogs/game/AnALevelUpListDialog.h"
#include "dialogs/game/InfluenceStateBrowserDialog.h"
#include "engine/base/StringHash.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "play/deeds/Deed.h"
#include "play/economy/AnALevelDisplay.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"
#include "world/combat/SideLevels.h"
#include "world/objects/OSOHost.h"

namespace fg {

/// Two buttons below the clock, while the endless game runs: what the player can make stronger, and how strong the
/// goblins have become.
class EndlessGroup final : public Component {
  public:
    void OnStart() override {
        ButtonAt(GetNode(), "AnA_Group/Btn_AnA_GroupLevelUp").AddListener(this, &AnALevelUpListDialog::Open);
        ButtonAt(GetNode(), "AnA_Group/Btn_AnA_StateBrowser").AddListener(this, &InfluenceStateBrowserDialog::Show);
        for (const Notice<>* notice : {&Notices::kEndlessGameBegins, &Notices::kAnAChanged})
            FarrowgateFacade::NOTIFY().AddListener(*notice, this, &EndlessGroup::Refresh);
        Refresh();
    }

    void OnUpdate() override {
        constexpr double kInterval = 0.5;
        const double now = Clock::Get().RealNow();
        if (!SideLevels::AreActive() || now < nextLook_) return;
        nextLook_ = now + kInterval;
        Invite(std::ranges::any_of(AnALevelDisplay::Places(), [](const OSOHost* building) {
            return !Deeds::Refusal(AnALevelDisplay::LevelUp::At(*building));
        }));
    }

  private:
    void Refresh() {
        NodeAt(GetNode(), "AnA_Group").SetActive(SideLevels::AreActive());
        if (!SideLevels::AreActive()) return;
        const AnAInfo goblins = SideLevels::Current()->Of(StringHash(InfluenceData::kBadGuy));
        Widget<Text>(GetNode(), "AnA_Group/Btn_AnA_StateBrowser/NumTF")
            .SetText("<color=bad><icon=emoticon-devil></color> " + AnALevelDisplay::Plus(goblins.shiLi.attackLevel));
    }

    /// The button is gold while something can be bought.
    void Invite(bool canBuy) {
        Node& button = NodeAt(GetNode(), "AnA_Group/Btn_AnA_GroupLevelUp");
        const Color color = *Theme::Get().FindColor(canBuy ? "dark" : "text");
        Widget<Picture>(button, "").SetSprite(Theme::Get().FindSprite(canBuy ? "accent" : "button"));
        Widget<Picture>(button, "Icon").SetColor(color);
        Widget<Text>(button, "Label").SetColor(color);
    }

    double nextLook_ = 0;  ///< real time
};
REGISTER_COMPONENT(EndlessGroup);

}  // namespace fg
