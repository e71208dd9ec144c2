/*
 * Collects a faction, unit kinds with their rates and a percentage, and hands them to
 * FillMapScatter. Until a faction is chosen, Refresh shows only the choice of one; after that it
 * rebuilds the cells from entries_ and enables OK if there is an entry. The cells work on entries_
 * directly: a tap on the rate edits the entry, a tap on delete erases it and rebuilds the list.
 */
#include "editor/fill/MapFillDialog.h"

#include "data/meta/MetaI18N.h"
#include "data/meta/records/UnitMeta.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "editor/fill/UnitChooserDialog.h"
#include "editor/sides/InfluenceChooserDialog.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widget/InputField.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGScrollList.h"
#include "ui/widget/IconSpriteResolver.h"

namespace fg {
namespace {

/// A kind of unit and how often it comes, which a tap changes.
class EntryCell final : public ListCell {
  public:
    EntryCell(FillMapUnitEntry& entry, std::function<void()> remove) : ListCell("editor/FillCell"), entry_(entry) {
        const std::string& metaID = entry.record->metaID;
        root_.SetName(metaID);
        Widget<Picture>(root_, "Icon").SetSprite(IconSpriteResolver::GetSmallIcon(metaID));
        Widget<Text>(root_, "NameTF").SetText(MetaI18N::GetMetaDisplayName(metaID, true));
        ButtonAt(root_, "Btn_Delete").AddListener(this, std::move(remove));
        ButtonAt(root_, "Btn_Rate").AddListener(this, [this] {
            entry_.NextRate();
            Refresh();
        });
    }
    void Refresh() override { Widget<Text>(root_, "Btn_Rate/Label").SetText(entry_.RateName()); }

  private:
    // Refers into the dialog's std::list, whose elements stay in place when others are added or
    // erased; a vector could move them.
    FillMapUnitEntry& entry_;
};

}  // namespace

MapFillDialog::MapFillDialog() : FGDialog("editor/MapFill") {
    OnClick("Core/CloseBtn", &MapFillDialog::Close);
    OnClick("Core/Group_Influence/Btn_Choice", &MapFillDialog::ChooseFaction);
    OnClick("Core/Group_Normal/Btn_OK", &MapFillDialog::Confirm);
    auto& percent = Child<InputField>("Core/Group_Normal/InputTF_FillRate");
    percent.SetText(std::to_string(percent_));
    // Listens for the end of editing, so a half-typed number is not corrected under the user's
    // hands.
    percent.onEditEnded.Add(this, &MapFillDialog::SetPercent);
}

void MapFillDialog::Show() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new MapFillDialog));
}

void MapFillDialog::Refresh() {
    ChildNode("Core/Group_Influence").SetActive(faction_.empty());
    ChildNode("Core/Group_Normal").SetActive(!faction_.empty());
    if (faction_.empty()) return;
    ListEntries();
    Child<FGButton>("Core/Group_Normal/Btn_OK").SetInteractable(!entries_.empty());
}

void MapFillDialog::ListEntries() {
    auto& list = Child<FGScrollList>("Core/Group_Normal/List");
    // The cells are built anew each time, as an old one may refer to an entry that has been
    // erased.
    list.CleanAll();
    const Callback<> choose(this, [this] { UnitChooserDialog::Show({this, &MapFillDialog::AddEntry}); });
    list.AddCellRender(std::make_unique<AddCell>("editor/FillAddCell", choose));
    for (auto entry = entries_.begin(); entry != entries_.end(); ++entry) {
        // The iterator stays valid while other entries come and go. Once its own entry is erased,
        // the cell's reference is dead, hence the Refresh.
        list.AddCellRender(std::make_unique<EntryCell>(*entry, [this, entry] {
            entries_.erase(entry);
            Refresh();
        }));
    }
}

void MapFillDialog::ChooseFaction() {
    InfluenceChooserDialog::Show({this, [this](const InfluenceData& faction) {
                                      faction_ = faction.id;
                                      Refresh();
                                  }});
}

void MapFillDialog::AddEntry(const std::string& metaID) {
    const bool isKnown = std::any_of(entries_.begin(), entries_.end(),
                                     [&](const FillMapUnitEntry& entry) { return entry.record->metaID == metaID; });
    const auto* unit = ActorConfigTable::Get().Get<UnitMeta>(metaID);
    // A kind that is already listed, or that the table does not have as a unit, is ignored. So
    // each comes once and its record is not null.
    if (unit && !isKnown) entries_.push_back({.record = unit});
}

void MapFillDialog::SetPercent(const std::string& text) {
    // Text without a number gives 0 and so becomes 1, and 250 becomes 100. The field then shows
    // the value that will be used.
    percent_ = glm::clamp(std::atoi(text.c_str()), 1, 100);
    Child<InputField>("Core/Group_Normal/InputTF_FillRate").SetText(std::to_string(percent_));
}

void MapFillDialog::Confirm() {
    Close();
    // The scatter gets copies in a vector, so it does not depend on the dialog's list while it
    // runs over several frames.
    FillMapScatter::Start(faction_, {entries_.begin(), entries_.end()}, percent_);
}

}  // namespace fg
