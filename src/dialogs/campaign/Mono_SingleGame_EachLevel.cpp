#include "dialogs/campaign/Mono_SingleGame_EachLevel.h"

#include "dialogs/campaign/CampaignLevelMap.h"
#include "engine/ui/text/Text.h"
#include "input/Mono_GameInput_ScreenTap_Agent.h"
#include "services/SingleGameProgress.h"
#include "ui/popups/FloatingToast.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

void Mono_SingleGame_EachLevel::OnCreate() {
    Widget<Text>(*open_, "Badge/Number").SetText(std::to_string(Index() + 1));
    GetNode().GetOrAdd<Mono_GameInput_ScreenTap_Agent>().onReceiveTapEvent.Add(this, [this] {
        if (!isOpen_) return FloatingToast::ShowLocalized("Campaign/Locked");
        PlayClickSound(kDefaultClickSound);
        if (map_) map_->OnLevelTapped(*this);
    });
}

void Mono_SingleGame_EachLevel::Initialize(CampaignLevelMap& map) {
    map_ = &map;
    isOpen_ = Index() <= map.NextIndex();
    open_->SetActive(isOpen_);
    lock_->SetActive(!isOpen_);
    const bool isWon = SingleGameProgress::Get().IsLevelFinished(MapID());
    won_->SetActive(isWon);
    held_->SetActive(!isWon);
    arrow_->SetActive(Index() == map.NextIndex());
}

void Mono_SingleGame_EachLevel::DescribeFields(Fields& fields) {
    fields.Add("open", &Mono_SingleGame_EachLevel::open_);
    fields.Add("lock", &Mono_SingleGame_EachLevel::lock_);
    fields.Add("won", &Mono_SingleGame_EachLevel::won_);
    fields.Add("held", &Mono_SingleGame_EachLevel::held_);
    fields.Add("arrow", &Mono_SingleGame_EachLevel::arrow_);
}
REGISTER_COMPONENT(Mono_SingleGame_EachLevel);

}  // namespace fg
