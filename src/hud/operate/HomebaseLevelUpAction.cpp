/*
 * Offers the next level of a building whose meta has a level above 0, except for the Summon type.
 * The button shows the main gain and the price, and Deeds gives the reason when the request would
 * be refused. A tap sends nothing yet: it opens HomebaseLevelUpDialog.
 */
#include "data/meta/tables/ActorConfigTable.h"
#include "dialogs/game/HomebaseLevelUpDialog.h"
#include "dialogs/game/LevelGains.h"
#include "engine/ui/text/Text.h"
#include "hud/operate/OperateAction.h"
#include "play/deeds/Deed.h"
#include "play/deeds/NetMsg_ClientRequest_LevelUp_Building.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "ui/widget/Widgets.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// Shows what its next level brings, and asks for which buildings it is wanted.
class HomebaseLevelUpAction final : public OperateAction {
    using LevelUp = NetMsg_ClientRequest_LevelUp_Building;

    bool IsAvailable(const OSOHost& host) const override {
        const auto* levelled = ActorConfigTable::Get().TryGet<IBuildLevelMeta>(host.Container().MetaID());
        // TryGet gives null for a building without level data, so that test has to stand before
        // the call of Level.
        return levelled && levelled->Level() > 0 &&
               host.Container().Quick_OSO_Type().Quick_BuildType() != BuildType::Summon;
    }
    const char* Refusal(const OSOHost& host) const override {
        return Deeds::Refusal(LevelUp{.uniqueID = host.Container().UniqueID()});
    }
    std::string Price(const OSOHost& host) const override {
        // An empty id means that no level follows; the button can still be there, but without a
        // price.
        if (LevelUp::NextLevelOf(host.Container().MetaID()).empty()) return "";
        // The price is worked out for the side that the building belongs to, which is passed as
        // influenceID.
        return ResourceAmountDisplay::Price(
            LevelUp{.uniqueID = host.Container().UniqueID()}.Price({.influenceID = host.Container().ShiLi_String()}));
    }
    void Refresh(Node& button, const OSOHost& host) override {
        const std::string& metaID = host.Container().MetaID();
        Widget<Text>(button, "Bg/Icon/GainTF").SetText(LevelGains::Main(metaID, LevelUp::NextLevelOf(metaID), host));
    }
    void OnClick(OSOHost& host) override { HomebaseLevelUpDialog::Open(host); }
};
REGISTER_KIND(OperateAction, HomebaseLevelUpAction, "LevelUp");

}  // namespace
}  // namespace fg
