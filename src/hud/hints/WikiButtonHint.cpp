#include "play/construction/PlacementHint.h"
#include "ui/help/WikiDialog.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

/// Offers the page that explains what is being placed.
class WikiButtonHint final : public PlacementHint {
    void OnBuildModeEnter(Node& root) override {
        button_ = &NodeAt(root, "Safe/Group/WikiBtn");
        button_->SetActive(false);
        ButtonAt(*button_, "").AddListener(this, [this] { ShowWebPage(page_); });
    }
    bool IsRelevant(const BuildDragContext& context) const override { return HelpFor(context).has_value(); }
    void OnPreviewBegin(BuildDragContext& context) override {
        page_ = *HelpFor(context);
        if (button_) button_->SetActive(true);
    }
    void OnPreviewEnd() override {
        if (button_) button_->SetActive(false);
    }

    static std::optional<WebPage> HelpFor(const BuildDragContext& context) {
        return FindObjectHelp(context.plan.spot.metaID, context.plan.spot.isEdited);
    }

    Ref<Node> button_;
    WebPage page_ = WebPage::FAQ_Trap;
};
REGISTER_KIND(PlacementHint, WikiButtonHint, "Wiki");

}  // namespace
}  // namespace fg
