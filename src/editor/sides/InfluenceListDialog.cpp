/*
 * Lists the sides by their `sortOrder`, with buttons to edit, delete and move each, and a last
 * cell that makes a new one. OnOpen does the main work: it sorts, numbers the sides anew in steps
 * of ten and builds the cells from nothing. Move relies on that numbering: it shifts a single
 * number and lets OnOpen put things right.
 */
#include "editor/sides/InfluenceListDialog.h"

#include "core/scene/GameFacade.h"
#include "core/util/FGRandomHexId.h"
#include "editor/sides/InfluenceCell.h"
#include "editor/sides/InfluenceDeleteDialog.h"
#include "editor/sides/InfluenceEditDialog.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/FloatingToast.h"
#include "ui/popups/TextInputDialog.h"
#include "ui/widget/FGButton.h"
#include "world/influence/InfluenceManager.h"

namespace fg {
namespace {

constexpr int kStep = 10;            // between two sides
constexpr int kPastOne = kStep + 1;  // so that it lands behind the neighbour

InfluenceManager& Sides() {
    return *GameFacade::Find<InfluenceManager>();
}

}  // namespace

InfluenceListDialog::InfluenceListDialog() : FGDialog("sides/List") {
    OnClick("Core/CloseBtn", &InfluenceListDialog::Close);
}

void InfluenceListDialog::Show() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new InfluenceListDialog));
}

void InfluenceListDialog::OnOpen() {
    std::vector<InfluenceData*> sides;
    // Fetched through Edit because the loop below writes to them.
    for (const InfluenceData& side : Sides().All()) sides.push_back(Sides().Edit(side.id));
    // Stable, so that sides with equal numbers keep the order in which All() gives them.
    std::ranges::stable_sort(sides, {}, &InfluenceData::sortOrder);

    auto& list = Child<FGScrollList>("Core/List");
    list.CleanAll();
    int order = 0;
    for (InfluenceData* side : sides) {
        // Numbers them 10, 20, 30 and so on, whatever they had before. These even gaps are what
        // lets a move pass exactly one neighbour.
        side->sortOrder = order += kStep;
        auto cell = std::make_unique<InfluenceCell>("sides/ListCell", *side);
        cell->OnClick("Btn_Edit", {this, [](const InfluenceData& each) { InfluenceEditDialog::Show(each.id); }});
        cell->OnClick("Btn_Delete", {this, [](const InfluenceData& each) { InfluenceDeleteDialog::Show(each.id); }});
        cell->OnClick("Btn_SortUp", {this, [this](const InfluenceData& each) { Move(each.id, -kPastOne); }});
        cell->OnClick("Btn_SortDown", {this, [this](const InfluenceData& each) { Move(each.id, kPastOne); }});
        ButtonAt(cell->Root(), "Btn_Delete").SetInteractable(sides.size() > 1);  // somebody has to be on the map
        // The first can't go up and the last can't go down.
        ButtonAt(cell->Root(), "Btn_SortUp").SetInteractable(side != sides.front());
        ButtonAt(cell->Root(), "Btn_SortDown").SetInteractable(side != sides.back());
        list.AddCellRender(std::move(cell));
    }
    list.AddCellRender(std::make_unique<AddCell>("sides/AddCell", Callback<>(this, &InfluenceListDialog::AskForNew)));
}

// With 10, 20, 30, moving the first down makes it 21, between 20 and 30; moving the last up makes
// it 19. A shift of just 10 would tie with the neighbour and leave the order to All(). OnOpen then
// numbers them evenly again.
void InfluenceListDialog::Move(const std::string& side, int by) {
    Sides().Edit(side)->sortOrder += by;
    OnOpen();
}

void InfluenceListDialog::AskForNew() {
    TextInputDialogV2::Show("Sides/NewTitle", {this, &InfluenceListDialog::Create}, FGRandomHexId::NewId());
}

void InfluenceListDialog::Create(const std::string& id) {
    // Null means that no side was made: the user gets a message and the editor stays shut.
    if (!Sides().CreateInfluence(id)) return FloatingToast::ShowProblem("Sides/CantCreate");
    InfluenceEditDialog::Show(id);
}

}  // namespace fg
