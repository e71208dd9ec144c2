/*
 * Lets the player pick buildings up to a limit. AddCells makes a cell for each one that can be
 * carried and takes over the earlier choice; a cell's Toggle changes chosen_ and redraws the list,
 * the count and the button. Only Confirm hands the choice to onDone_, so the close button drops
 * it.
 */
#include "dialogs/choice/StringListChooserDialog.h"

#include <fmt/format.h>

#include "data/meta/tables/ActorConfigTable.h"
#include "dialogs/choice/BuildChoiceItemView.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/FloatingToast.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGScrollList.h"

namespace fg {
namespace {

constexpr float kFirstEntrance = 0.1f;
constexpr float kEntranceStep = 0.15f;

}  // namespace

StringListChooserDialog::StringListChooserDialog(MapMode mode, int most, const std::vector<std::string>& chosen,
                                                 Done onDone)
    : FGDialog("choice/TowerDialog"),
      mode_(mode),
      most_(static_cast<size_t>(most)),
      onDone_(std::move(onDone)),
      list_(Child<FGScrollList>("Core/List")) {
    AddCells(chosen);
    OnClick("Core/CloseBtn", &StringListChooserDialog::Close);
    OnClick("Core/Btn_Ok", &StringListChooserDialog::Confirm);
    Refresh();
}

void StringListChooserDialog::Show(MapMode mode, int most, const std::vector<std::string>& chosen, Done onDone) {
    FGDialogManager::Get().OpenWindow(
        std::unique_ptr<FGDialog>(new StringListChooserDialog(mode, most, chosen, std::move(onDone))));
}

void StringListChooserDialog::AddCells(const std::vector<std::string>& chosen) {
    std::vector<const BuildItemMeta*> items;
    for (const BuildItemMeta& item : ActorConfigTable::Get().Tables().buildItems) {
        if (item.CanBeCarried()) items.push_back(&item);
    }
    for (const std::string& metaID : chosen) {
        bool isOffered = std::any_of(items.begin(), items.end(), [&](auto* item) { return item->metaID == metaID; });
        // Ids beyond the limit are dropped as well: of five offered ids with a limit of four, the
        // first four stay, in their old order.
        if (isOffered && chosen_.size() < most_) chosen_.push_back(metaID);
    }
    // Buildings with the same sortOrder keep their order from the table.
    std::stable_sort(items.begin(), items.end(), [](auto* a, auto* b) { return a->sortOrder < b->sortOrder; });
    float delay = kFirstEntrance;
    for (const BuildItemMeta* item : items) {
        auto cell = std::make_unique<BuildChoiceItemView>(*item, *this);
        // The exchange passes on the old delay and raises it for the next cell: 0.1, 0.25, 0.4 and
        // so on.
        cell->PlayEntrance(std::exchange(delay, delay + kEntranceStep));
        list_.AddCellRender(std::move(cell));
    }
}

bool StringListChooserDialog::IsChosen(const std::string& metaID) const {
    return std::find(chosen_.begin(), chosen_.end(), metaID) != chosen_.end();
}

void StringListChooserDialog::Toggle(const std::string& metaID) {
    if (IsChosen(metaID)) {
        std::erase(chosen_, metaID);
    } else if (chosen_.size() < most_) {
        // New picks go to the end, so a building that is dropped and picked again loses its former
        // place.
        chosen_.push_back(metaID);
    } else {
        FloatingToast::ShowLocalizedColored("Manual/Toast_ReachMaxCarryTower", *Theme::Get().FindColor("bad"));
        // Nothing has changed, so there is nothing to redraw; the player has to drop a building
        // before he can add another.
        return;
    }
    Refresh();
}

void StringListChooserDialog::Refresh() {
    list_.Refresh();
    Child<Text>("Core/NumTF").SetText(fmt::format("{}/{}", chosen_.size(), most_));
    // An empty choice can't be confirmed.
    Child<FGButton>("Core/Btn_Ok").SetInteractable(!chosen_.empty());
}

void StringListChooserDialog::Confirm() {
    Close();
    onDone_(chosen_);
}

}  // namespace fg
