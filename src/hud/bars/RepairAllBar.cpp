#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/meta/MetaI18N.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Text.h"
#include "play/deeds/Deed.h"
#include "play/deeds/NetMsg_ClientRequest_Rebuild.h"
#include "play/deeds/NetMsg_ClientRequest_Repair_Building.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "play/rules/RebuildSystem.h"
#include "play/rules/RepairSystem.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"
#include "world/influence/GamePlayers.h"

namespace fg {
namespace {

/// A button for something that is wanted for all buildings of the player's side at once. It is there when there is
/// something to do.
class AllAtOnceBar : public Component {
  public:
    void OnStart() override {
        slide_ = &Widget<TweenEffect_MoveShowHide>(GetNode(), "");
        slide_->Initialize();
        ButtonAt(GetNode(), "Btn").AddListener(this, &AllAtOnceBar::Ask);
        for (const Notice<>* notice :
             {&Notices::kUiModeChanged, &Notices::kRepairCounted, &Notices::kRuinsCounted, &Notices::kOwnStoreChanged})
            FarrowgateFacade::NOTIFY().AddListener(*notice, this, &AllAtOnceBar::Refresh);
        Refresh();
    }

  private:
    virtual int Count() const = 0;
    virtual ResourceAmounts Price() const = 0;
    virtual const char* Refusal() const = 0;
    virtual void Ask() = 0;

    void Refresh() {
        const int count = GamePlayers::Current() && SceneFlowState::Get().notifyFlags.IsAllClear() ? Count() : 0;
        if (count == 0) return slide_->Hide();
        const char* refusal = Refusal();
        ButtonAt(GetNode(), "Btn").SetInteractable(!refusal);
        NodeAt(GetNode(), "Btn/Icon").SetActive(!refusal);
        NodeAt(GetNode(), "Reason").SetActive(refusal);
        if (refusal) Widget<Text>(GetNode(), "Reason/TF").SetText(MetaI18N::Translate(refusal));
        Widget<Text>(GetNode(), "Btn/NumTF").SetText(ResourceAmountDisplay::Price(Price()));
        Widget<Text>(GetNode(), "CountTF").SetText(fmt::format("× {}", count));
        slide_->Show();
    }

    TweenEffect_MoveShowHide* slide_ = nullptr;
};

class RepairAllBar final : public AllAtOnceBar {
    using Repair = NetMsg_ClientRequest_Repair_Building;

    int Count() const override {
        const auto* repairs = GameFacade::Find<RepairSystem>();
        return repairs ? repairs->DamagedCount() : 0;
    }
    ResourceAmounts Price() const override { return {.gold = RepairSystem::kGold * static_cast<float>(Count())}; }
    const char* Refusal() const override { return Deeds::Refusal(Repair{.isRepairAll = true}); }
    void Ask() override { Deeds::Ask(Repair{.isRepairAll = true}); }
};
REGISTER_COMPONENT(RepairAllBar);

class RebuildAllBar final : public AllAtOnceBar {
    int Count() const override { return GameFacade::Find<RebuildSystem>()->PendingCount(); }
    ResourceAmounts Price() const override {
        return GameFacade::Find<RebuildSystem>()->PriceOfAll(GamePlayers::Self().influenceID);
    }
    const char* Refusal() const override { return Deeds::Refusal(NetMsg_ClientRequest_Rebuild()); }
    void Ask() override { Deeds::Ask(NetMsg_ClientRequest_Rebuild()); }
};
REGISTER_COMPONENT(RebuildAllBar);

}  // namespace
}  // namespace fg
