/*
 * Keeps cells and their nodes together below the content of a scroll view. A ListCell takes its
 * node from the pool, AddCellRender hangs it into the list, and each way out of the list ends in
 * Retire, which gives the node back and lets go of the cell later. Cells stand in the order of
 * adding until SortAllCell is called.
 */
#include "ui/widget/FGScrollList.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "core/pool/FGObjectPool.h"
#include "engine/frame/MainThread.h"
#include "engine/ui/widget/ScrollView.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

REGISTER_COMPONENT(FGScrollList);

ListCell::ListCell(const std::string& templateName) : root_(*FGObjectPool::Request(templateName)) {}

AddCell::AddCell(const std::string& templateName, const Callback<>& onTap) : ListCell(templateName) {
    ButtonAt(root_, "Bg").AddListener(this, [onTap] { onTap(); });
}

void FGScrollList::OnCreate() {
    content_ = GetNode().Find("Viewport/Content");
    if (!content_) FGLog::LogError("Error_49834: {} has no Viewport/Content", GetNode().Name());
}

void FGScrollList::OnDestroy() {
    if (!FarrowgateFacade::IsDuringQuit()) CleanAll();
}

void FGScrollList::AddCellRender(std::unique_ptr<ICellRender> cell) {
    cell->Root().SetParent(content_, Keep::Local);
    cells_.push_back(std::move(cell));
    cells_.back()->Refresh();
}

void FGScrollList::RemoveCellRender(ICellRender& cell) {
    auto found = std::find_if(cells_.begin(), cells_.end(), [&](const auto& own) { return own.get() == &cell; });
    if (found == cells_.end()) return;
    std::unique_ptr<ICellRender> removed = std::move(*found);
    // Out of the list before Retire calls Dispose, so that whatever Dispose does with the list no
    // longer meets this cell.
    cells_.erase(found);
    Retire(std::move(removed));
}

void FGScrollList::CleanAll() {
    // The exchange empties the list first, for the same reason.
    for (std::unique_ptr<ICellRender>& cell : std::exchange(cells_, {})) Retire(std::move(cell));
}

/// Silent from now on, but it lives on until the next frame: perhaps it was its own button that removed it.
void FGScrollList::Retire(std::unique_ptr<ICellRender> cell) {
    Guarded("Dispose of a cell", [&] { cell->Dispose(); });
    FGObjectPool::Recycle(&cell->Root());
    cell->EndUse();
    // The empty function only holds the cell, which dies with it. A shared_ptr can be copied along
    // with the lambda; a unique_ptr could not.
    MainThread::Get().Post([kept = std::shared_ptr<ICellRender>(std::move(cell))] {});
}

void FGScrollList::SortAllCell() {
    // Stable, so that cells of equal order, such as the default 0, keep their sequence.
    std::stable_sort(cells_.begin(), cells_.end(),
                     [](const auto& a, const auto& b) { return a->SortOrder() < b->SortOrder(); });
    for (size_t i = 0; i < cells_.size(); ++i) cells_[i]->Root().SetSiblingIndex(static_cast<int>(i));
}

void FGScrollList::Refresh() {
    // By index, with the size read each time: a cell that adds another while refreshing may make
    // the vector move its elements, which would break iterators.
    for (size_t i = 0; i < cells_.size(); ++i) cells_[i]->Refresh();
}

void FGScrollList::ScrollToStart() {
    Widget<ScrollView>(GetNode(), "").SetPosition({0, 1});
}

}  // namespace fg
