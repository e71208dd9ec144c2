/*
 * Offers the next level that the selected object can buy, while SideLevels are active and
 * LevelUp::At finds a type for it. Availability, price and icon all start from LevelUp::At, so
 * they speak of the same purchase. A tap only opens ObjectLevelUpDialog with the object.
 */
#include "dialogs/game/ObjectLevelUpDialog.h"
#include "engine/ui/text/Text.h"
#include "hud/operate/OperateAction.h"
#include "play/economy/AnALevelDisplay.h"
#include "ui/widget/Widgets.h"
#include "world/combat/SideLevels.h"
#include "world/influence/GamePlayers.h"
#include "world/objects/OSOHost.h"

namespace fg {
namespace {

/// Opens the sheet in which levels are bought, of this tower's attack or of all buildings' armour.
class AnALevelUpAction final : public OperateAction {
    using LevelUp = NetMsg_ClientRequest_AnA_LevelUp;

    bool IsAvailable(const OSOHost& host) const override {
        return SideLevels::AreActive() && LevelUp::At(host).type != LevelUp::kNothing;
    }
    std::string Price(const OSOHost& host) const override { return AnALevelDisplay::Price(LevelUp::At(host)); }
    void Refresh(Node& button, const OSOHost& host) override {
        const LevelUp next = LevelUp::At(host);
        // The level is that of the player's own side: at 2, the icon reads as the type's symbol
        // followed by +2.
        const int level = next.Level(GamePlayers::Self());
        Widget<Text>(button, "Bg/Icon/NumTF").SetText(fmt::format("{}+{}", AnALevelDisplay::Symbol(next.type), level));
    }
    void OnClick(OSOHost& host) override { ObjectLevelUpDialog::Open(&host); }
};
REGISTER_KIND(OperateAction, AnALevelUpAction, "AnA_LevelUp");

}  // namespace
}  // namespace fg
