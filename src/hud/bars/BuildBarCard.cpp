#include "hud/bars/BuildBarCard.h"

#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "dialogs/game/LevelGains.h"
#include "engine/ui/Picture.h"
#include "engine/ui/layout/UiRect.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widget/Button.h"
#include "engine/ui/widget/ScrollView.h"
#include "hud/bars/BuildBarPanel.h"
#include "play/construction/BuildOffer.h"
#include "play/economy/EconomyCostChecker.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "ui/help/MetaHelpDialog.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/IconSpriteResolver.h"
#include "ui/widget/Widgets.h"
#include "world/influence/GamePlayers.h"

namespace fg {
namespace {

/// Can also be dragged onto the land. A finger that goes sideways scrolls the bar, and takes the card along only when
/// it ends on the land.
class BuildCardButton final : public Button {
  public:
    Event<Vec2> onDropped;  ///< beside the button, at this pixel

    bool WantsDrag(Vec2) const override { return true; }
    void OnPress(const Touch& touch) override {
        isDragged_ = false;
        Button::OnPress(touch);
    }
    void OnDrag(const Touch& touch) override {
        const Vec2 way = touch.position - touch.start;
        if (!std::exchange(isDragged_, true) && way.y <= std::abs(way.x) / 2) {
            Button::OnRelease(touch);
            scrolled_ = GetNode().GetAbove<ScrollView>();
            if (scrolled_) scrolled_->OnPress(touch);
        }
        if (scrolled_) scrolled_->OnDrag(touch);
    }
    void OnRelease(const Touch& touch) override {
        Button::OnRelease(touch);
        const bool endsInBar = scrolled_ && !IsAbove(scrolled_->GetRect().ScreenRect(), touch.position);
        LetGo(touch);
        if (!std::exchange(isDragged_, false) || !IsInteractable() || endsInBar) return;
        if (!GetRect().ScreenRect().Contains(touch.position)) return onDropped(touch.position);
        OnTap(touch);
    }
    void OnDisable() override {
        LetGo({});
        Button::OnDisable();
    }

  private:
    static bool IsAbove(const Rect& rect, Vec2 pixel) { return pixel.y > rect.y + rect.height; }
    void LetGo(const Touch& touch) {
        if (ScrollView* list = std::exchange(scrolled_, nullptr)) list->OnRelease(touch);
    }

    bool isDragged_ = false;
    ScrollView* scrolled_ = nullptr;  ///< it lies around this card
};
REGISTER_COMPONENT(BuildCardButton);

}  // namespace

BuildBarCard::BuildBarCard(std::string metaID, bool isStored, BuildBarPanel& bar)
    : ListCell("play/BuildCard"), metaID_(std::move(metaID)), isStored_(isStored) {
    root_.SetName(metaID_);
    ButtonAt(root_, "Btn_Build").AddListener(this, [this, &bar] { bar.BeginPlacement(metaID_); });
    Widget<BuildCardButton>(root_, "Btn_Build").onDropped.Add(this, [this, &bar](Vec2 pixel) {
        bar.Drop(metaID_, pixel);
    });
    ButtonAt(root_, "Btn_Build/Btn_Help").AddListener(this, [this] {
        MetaHelpDialog::Show(metaID_, LevelGains::Describe("", metaID_));
    });
    Widget<Picture>(root_, "Btn_Build/Icon").SetSprite(IconSpriteResolver::GetSmallIcon(metaID_));
    Widget<Text>(root_, "Btn_Build/NameTF").SetText(MetaI18N::GetMetaDisplayName(metaID_, false));
}

void BuildBarCard::Refresh() {
    const PlayerVo& self = GamePlayers::Self();
    const auto& costs = *GameFacade::Find<EconomyCostChecker>();
    const ResourceAmounts price = costs.GetCostFor(self.influenceID, metaID_);
    const char* refusal = isStored_ ? nullptr : costs.Shortage(self.influenceID, price);
    ButtonAt(root_, "Btn_Build").SetInteractable(!refusal);
    // One can always read about it, and what it costs
    for (const char* part : {"Btn_Build/Btn_Help", "Btn_Build/PriceTF"}) Widget<UiRect>(root_, part).SetAlpha(1);
    NodeAt(root_, "Reason").SetActive(refusal);
    if (refusal) Widget<Text>(root_, "Reason/TF").SetText(MetaI18N::Translate(refusal));
    Widget<Text>(root_, "Btn_Build/PriceTF")
        .SetText(isStored_ ? fmt::format("× {}", BuildOffer::Stored(self, metaID_))
                           : ResourceAmountDisplay::Price(price, "\n"));
}

int BuildBarCard::SortOrder() const {
    const auto* sorted = ActorConfigTable::Get().TryGet<ISortOrderMeta>(metaID_);
    return sorted ? sorted->SortOrder() : std::numeric_limits<int>::min();
}

}  // namespace fg
