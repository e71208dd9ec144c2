#include "data/meta/tables/ActorConfigTable.h"
#include "play/construction/PlacementHint.h"
#include "ui/framework/help/WikiDialog.h"
#include "ui/framework/widget/FGButton.h"
#include "ui/framework/widget/Widgets.h"

namespace fg {
namespace {

/// What needs an explanation: traps, and for map makers railways and the goblins' gates.
std::optional<WebPage> HelpFor(const PlacementSpot& spot) {
    const auto* type = ActorConfigTable::Get().TryGet<IOSOTypeMeta>(spot.metaID);
    const std::string* tag = ActorConfigTable::Get().BuildTagOf(spot.metaID);
    if (tag && *tag == "Goblin_Portal") return spot.isEdited ? std::optional(WebPage::FAQ_Portal) : std::nullopt;
    const bool isRailway = tag && (*tag == "TrainCave" || *tag == "TrainStation" || *tag == "TrainTrack");
    if (isRailway) return spot.isEdited ? std::optional(WebPage::EnvBuild_Train) : std::nullopt;
    const bool isTrap = type && type->OSOType().buildInfo.type == BuildType::Trap;
    return isTrap ? std::optional(WebPage::FAQ_Trap) : std::nullopt;
}

/// Offers that page.
class WikiButtonHint final : public PlacementHint {
    void OnBuildModeEnter(Node& root) override {
        button_ = &NodeAt(root, "Safe/Group/WikiBtn");
        button_->SetActive(false);
        ButtonAt(*button_, "").AddListener(this, [this] { ShowWebPage(page_); });
    }
    bool IsRelevant(const BuildDragContext& context) const override { return HelpFor(context.plan.spot).has_value(); }
    void OnPreviewBegin(BuildDragContext& context) override {
        page_ = *HelpFor(context.plan.spot);
        if (button_) button_->SetActive(true);
    }
    void OnPreviewEnd() override {
        if (button_) button_->SetActive(false);
    }

    Ref<Node> button_;
    WebPage page_ = WebPage::FAQ_Trap;
};
REGISTER_KIND(PlacementHint, WikiButtonHint, "Wiki");

}  // namespace
}  // namespace fg
