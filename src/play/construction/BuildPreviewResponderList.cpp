#include "play/construction/BuildPreviewResponderList.h"

#include "engine/objects/Templates.h"

namespace fg {

BuildPreviewResponderList::BuildPreviewResponderList() {
    for (const std::string& name : Kinds<PlacementHint>::Names()) hints_.push_back(Kinds<PlacementHint>::Make(name));
    std::stable_sort(hints_.begin(), hints_.end(),
                     [](const auto& a, const auto& b) { return a->Priority() < b->Priority(); });
}

void BuildPreviewResponderList::OnBuildModeEnter() {
    Node* root = Instantiate("play/BuildMode");
    root_ = root ? root : &Node::Make("BuildMode");
    isInBuildMode_ = true;
    for (const auto& hint : hints_) hint->OnBuildModeEnter(*root_);
}

void BuildPreviewResponderList::OnBuildModeExit() {
    if (!std::exchange(isInBuildMode_, false)) return;
    for (const auto& hint : hints_) hint->OnBuildModeExit();
    if (root_) root_->Destroy();
}

std::vector<PlacementHint*> BuildPreviewResponderList::GetResponders(const BuildDragContext& context) const {
    std::vector<PlacementHint*> relevant;
    for (const auto& hint : hints_) {
        if (hint->IsRelevant(context)) relevant.push_back(hint.get());
    }
    return relevant;
}

}  // namespace fg
