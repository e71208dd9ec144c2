/*
 * Shows what extending an economy building gains and costs, and asks for it to be done. Refresh
 * works everything out anew on opening and whenever the store or the economy changes. Price,
 * refusal and the final request come from the same deed type, so the sheet has no rules of its own
 * for them. The building may be lost while the sheet is open, which closes it; that is why
 * building_ is tested before use.
 */
#include "dialogs/game/EconomyLevelUpDialog.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/objects/Properties.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "play/deeds/Deed.h"
#include "play/deeds/NetMeg_ClientRequest_AnA_Economy_Enhance.h"
#include "play/economy/EconomyManager.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "play/economy/ShareBB_ResourceStore.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/IconSpriteResolver.h"
#include "world/influence/GamePlayers.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

using Extend = NetMeg_ClientRequest_AnA_Economy_Enhance;

/// Only a gatherer can gain nothing from being extended: when there is nothing left around it.
std::string NothingToGather(const OSOHost& building) {
    // A missing range counts as 0, and whatever cuts no trees is taken to gather rock. The answer
    // therefore makes sense only for a gatherer.
    const bool cutsTrees = building.Property(Properties::kWoodCollectRange).value_or(0) > 0;
    return MetaI18N::Translate(cutsTrees ? "Manual/DragDropErrorHint_NoWoodLeft"
                                         : "Manual/DragDropErrorHint_NoRockLeft");
}

/// What it yields more each day, or how much more it can store.
std::string GainOf(const OSOHost& building) {
    const std::string daily =
        ResourceAmountDisplay::Change(GameFacade::Find<EconomyManager>()->GainOfEnhancing(building));
    const ResourceAmounts room = building.Property(Properties::kMaxStoredEnhance).value_or(ResourceAmounts());
    // No extra room means that the building is judged by its daily gain, and an empty text there
    // is read as nothing left to gather.
    if (room.IsZero()) return daily.empty() ? NothingToGather(building) : daily;
    // Gold decides the wording: with it the whole room is shown as a treasury's, without it just
    // the wood.
    return Texts::Get().Find(room.gold > 0 ? "Gain/Treasury" : "Gain/Store") + "  " +
           ResourceAmountDisplay::Change(room.gold > 0 ? room : ResourceAmounts{.wood = room.wood});
}

}  // namespace

EconomyLevelUpDialog::EconomyLevelUpDialog(OSOHost& building) : SideSheet("play/EconomyLevelUp"), building_(&building) {
    const std::string& metaID = building.Container().MetaID();
    Child<Text>("Core/Panel/Title").SetText(MetaI18N::GetMetaDisplayName(metaID, true));
    Child<Picture>("Core/Panel/ItemIcon/Icon").SetSprite(IconSpriteResolver::GetSmallIcon(metaID));
    building.onLost.Add(this, &EconomyLevelUpDialog::Close);
    OnClick("Core/Panel/BtnGroup/Btn_LevelUp", [this] { Ask(false); });
    OnClick("Core/Panel/BtnGroup/Btn_LevelUp_All", [this] { Ask(true); });
    for (const Notice<>* notice : {&Notices::kOwnStoreChanged, &Notices::kEconomyCounted})
        FarrowgateFacade::NOTIFY().AddListener(*notice, this, &EconomyLevelUpDialog::Refresh);
}

void EconomyLevelUpDialog::Open(OSOHost& building) {
    OpenSheet(std::unique_ptr<SideSheet>(new EconomyLevelUpDialog(building)));
}

void EconomyLevelUpDialog::Refresh() {
    if (!building_) return;
    const Extend one{.uniqueID = building_->Container().UniqueID()};
    const ResourceAmounts price = one.Price(GamePlayers::Self());
    const float honor = GameFacade::Find<ShareBB_ResourceStore>()->GetSelfEconomy().Value().honor;
    const size_t open = Extend::Open(*building_).size();
    // How many extensions the honor pays for, rounded down and capped by those still open. With
    // 250 honor, a price of 100 and 5 open, it is 2. The lower bound of 1 keeps a price without
    // honor from dividing by zero.
    const size_t now = std::min(open, static_cast<size_t>(honor / std::max(price.honor, 1.0f)));
    const char* refusal = Deeds::Refusal(one);
    // A refusal takes the place of the gain, and is null when the extension is allowed.
    Child<Text>("Core/Panel/HintTF").SetText(refusal ? MetaI18N::Translate(refusal) : GainOf(*building_));

    Node& buttons = ChildNode("Core/Panel/BtnGroup");
    ButtonAt(buttons, "Btn_LevelUp").SetInteractable(!refusal);
    Widget<Text>(buttons, "Btn_LevelUp/Label").SetColor(*Theme::Get().FindColor(refusal ? "text" : "dark"));
    Widget<Text>(buttons, "Btn_LevelUp/Num/TF").SetText(ResourceAmountDisplay::Price(price));
    // For a single extension this button would do the same as the other, so it needs at least two
    // that can be paid.
    NodeAt(buttons, "Btn_LevelUp_All").SetActive(!refusal && now > 1);
    // With 2 of 5 payable the text for some is taken, and both numbers are offered to it.
    const std::string text = Texts::Get().Find(now < open ? "Operate/ExtendSome" : "Operate/ExtendAll");
    Widget<Text>(buttons, "Btn_LevelUp_All/Label")
        .SetText(Texts::Fill(Texts::Fill(text, "#Now#", std::to_string(now)), "#Num#", std::to_string(open)));
    // The total is for those that can be paid now, not for all that are open.
    Widget<Text>(buttons, "Btn_LevelUp_All/Num/TF")
        .SetText(ResourceAmountDisplay::Price(price * static_cast<float>(now)));
}

void EconomyLevelUpDialog::Ask(bool isLevelUpAll) {
    // Only the flag is sent, not the number on the button, which dates from the last Refresh.
    if (building_) Deeds::Ask(Extend{.uniqueID = building_->Container().UniqueID(), .isLevelUpAll = isLevelUpAll});
    Close();
}

}  // namespace fg
