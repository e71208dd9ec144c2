#include "engine/ui/layout/ItemGrid.h"

#include "engine/objects/Node.h"
#include "engine/objects/Templates.h"

namespace engine {

void ItemGrid::DescribeFields(Fields& fields) {
    fields.Add("item", &ItemGrid::item_);
    fields.Add("cell", &ItemGrid::cell_);
    fields.Add("gap", &ItemGrid::gap_);
}
REGISTER_COMPONENT(ItemGrid);

void ItemGrid::OnCreate() {
    UiComponent::OnCreate();
    view_ = GetNode().Get<ScrollView>();
    if (!view_ || !view_->Content()) Log::Error("{}: an item grid needs a scroll view", GetNode().Path());
}

int ItemGrid::Columns() const {
    float width = view_->Content()->Size().x + gap_.x;
    return std::max(1, static_cast<int>((width + 0.01f) / (cell_.x + gap_.x)));
}

void ItemGrid::SetCount(int count, bool scrollsToTop) {
    count_ = std::max(0, count);
    if (!view_ || !view_->Content()) return;
    int rows = (count_ + Columns() - 1) / Columns();
    view_->Content()->SetHeight(std::max(0.0f, static_cast<float>(rows) * (cell_.y + gap_.y) - gap_.y));
    if (scrollsToTop) view_->SetPosition({0, 1});
    RefreshShown();
}

void ItemGrid::RefreshShown() {
    for (Cell& cell : cells_) cell.index = -1;
    shownEnd_ = -1;
    OnLateUpdate();
}

Node* ItemGrid::Shown(int index) const {
    for (const Cell& cell : cells_) {
        if (cell.index == index) return cell.node.Get();
    }
    return nullptr;
}

void ItemGrid::OnLateUpdate() {
    if (!view_ || !view_->Content()) return;
    UiRect& content = *view_->Content();
    Vec2 size(content.Size().x, GetRect().Size().y);
    if (size != laidOutFor_) {  // another screen may have other columns
        laidOutFor_ = size;
        SetCount(count_);
        return;
    }
    int columns = Columns();
    float pitch = cell_.y + gap_.y;
    float top = content.Corner().y + content.Size().y - size.y;  // how much lies above what is seen
    int first = std::max(0, static_cast<int>(top / pitch)) * columns;
    int end = std::min(count_, (static_cast<int>((top + size.y) / pitch) + 1) * columns);

    if (first == shownFirst_ && end == shownEnd_) return;
    shownFirst_ = first;
    shownEnd_ = end;
    for (Cell& cell : cells_) {
        if (cell.index < first || cell.index >= end) cell.index = -1;
    }
    size_t spare = 0;
    for (int index = first; index < end; ++index) {
        if (Shown(index)) continue;
        while (spare < cells_.size() && cells_[spare].index >= 0) ++spare;
        if (spare == cells_.size()) cells_.emplace_back();
        cells_[spare].index = index;
        Place(cells_[spare], columns);
    }
    for (Cell& cell : cells_) {
        if (cell.node && cell.node->IsActiveSelf() != (cell.index >= 0)) cell.node->SetActive(cell.index >= 0);
    }
}

void ItemGrid::Place(Cell& cell, int columns) {
    if (!cell.node) cell.node = Instantiate(item_, &view_->Content()->GetNode());
    if (!cell.node) return;
    auto column = static_cast<float>(cell.index % columns), row = static_cast<float>(cell.index / columns);
    UiRect& rect = cell.node->GetOrAdd<UiRect>();
    rect.SetAnchor("top-left");
    rect.SetPivot({0, 1});
    rect.SetSizeDelta(cell_);
    rect.SetAnchoredPosition(Vec2(column, -row) * (cell_ + gap_));
    cell.node->SetActive(true);
    if (provider_) Guarded("item", [&] { provider_(cell.index, *cell.node); });
}

}  // namespace engine
