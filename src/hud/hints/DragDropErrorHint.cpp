#include "data/meta/MetaI18N.h"
#include "engine/ui/text/Text.h"
#include "play/construction/PlacementHint.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

/// Says in one line why it can't stand here.
class DragDropErrorHint final : public PlacementHint {
    int Priority() const override { return 100; }

    void OnBuildModeEnter(Node& root) override { bar_ = &NodeAt(root, "Safe/MsgBar"); }
    void Refresh(BuildDragContext& context) override {
        if (!bar_) return;
        const char* reason = PlacementCheck::ReasonOf(context.errorBits);
        bar_->SetActive(reason);
        if (reason) Widget<Text>(*bar_, "MsgTF").SetText(MetaI18N::Translate(reason));
    }
    void OnPreviewEnd() override {
        if (bar_) bar_->SetActive(false);
    }

    Ref<Node> bar_;
};
REGISTER_KIND(PlacementHint, DragDropErrorHint, "Error");

}  // namespace
}  // namespace fg
