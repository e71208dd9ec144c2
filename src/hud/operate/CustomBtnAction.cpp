/*
 * Makes one entry of a building's custom button list work as an action of the bar. The action
 * keeps the uid and looks the entry up afresh for each question, so a changed price, icon or
 * cooldown shows at the next refresh. Refusal and OnClick hand the same request to Deeds.
 */
#include "hud/operate/CustomBtnAction.h"

#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "play/deeds/Deed.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "ui/widget/IconSpriteResolver.h"
#include "ui/widget/Widgets.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/time/GameClock.h"

namespace fg {

CustomBtnAction::CustomBtnAction(Node& button, std::string uid) : uid_(std::move(uid)) {
    // OperateBar compares this name with the uids in the property to see whether its buttons still
    // fit.
    button.SetName(uid_);
    Widget<Text>(button, "Bg/Label").SetText("");
}

NetMsg_OperateBar_CustomBtn_ClickBtn CustomBtnAction::ClickOn(const OSOHost& host) const {
    return {.uniqueID = host.Container().UniqueID(), .btnUID = uid_};
}

const char* CustomBtnAction::Refusal(const OSOHost& host) const {
    return Deeds::Refusal(ClickOn(host));
}

std::string CustomBtnAction::Price(const OSOHost& host) const {
    // The bar asks for a price only after IsAvailable has found the entry, so the optional holds a
    // value; Refresh relies on this too.
    return ResourceAmountDisplay::Price(ClickOn(host).FindButton(host)->Price());
}

void CustomBtnAction::Refresh(Node& button, const OSOHost& host) {
    const Struct_CustomBtn_EachInfo info = *ClickOn(host).FindButton(host);
    const float left = info.SecondsLeft(GameClock::Now());
    // With 3 of 12 seconds left a quarter is covered; the test of cd prevents a division by zero.
    Widget<Picture>(button, "Bg/Img_CD_Cover").SetFillAmount(info.cd > 0 ? std::max(left / info.cd, 0.0f) : 0);
    const bool isSymbol = info.icon.starts_with("CustomBtn");
    Widget<Picture>(button, "Bg/Icon")
        .SetSprite(isSymbol ? Theme::Get().FindSprite(info.icon) : IconSpriteResolver::GetSmallIcon(info.icon));
    ShowTitle(button, info.title);
}

/// The old one stays until the new one has been checked. A check isn't broken off for the next: where a script counts
/// down, none would ever end.
void CustomBtnAction::ShowTitle(Node& button, const std::string& title) {
    if (isChecking_ || title == title_) return;
    // Set before the answer comes, so that the same title isn't checked again every frame.
    title_ = title;
    auto& label = Widget<Text>(button, "Bg/Label");
    if (Texts::Get().Has(title)) return label.SetText(Texts::Get().Find(title));
    isChecking_ = true;
    const auto show = [this, &label](bool, const std::string& checked) {
        isChecking_ = false;
        label.SetText(checked);
    };
    check_.Check(title, {this, show}, false);
}

void CustomBtnAction::OnClick(OSOHost& host) {
    Deeds::Ask(ClickOn(host));
}

}  // namespace fg
