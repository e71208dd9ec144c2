/*
 * Shows how one side stands to each of the others and lets the user change it. OnOpen makes a cell
 * for each other side; a tap on its button cycles the relation in the InfluenceManager, and the
 * cell then reads the result back. The cells keep no copy of the relation.
 */
#include "editor/sides/InfluenceRelationDialog.h"

#include "core/scene/GameFacade.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGScrollList.h"
#include "world/influence/InfluenceManager.h"

namespace fg {
namespace {

// Holds the ids of both sides and looks the data up at each use, so it shows the present name,
// colour and relation. Both sides must exist while the cell does.
class InfluenceRelationCell final : public ListCell {
  public:
    InfluenceRelationCell(std::string side, std::string other)
        : ListCell("sides/RelationCell"), side_(std::move(side)), other_(std::move(other)) {
        root_.SetName(other_);
        ButtonAt(root_, "Btn_Relation").AddListener(this, [this] {
            Sides().CycleRelation(side_, other_);
            Refresh();
        });
    }

    void Refresh() override {
        const InfluenceData& other = *Sides().Find(other_);
        Widget<Text>(root_, "NameTF").SetText(other.DisplayName());
        Widget<Picture>(root_, "Img_TeamColor").SetColor(other.color);
        // Goes through Edit since operator[] needs a map that can change: a missing entry is added
        // with its default value, so merely showing the cell can add one.
        const InfluenceRelation relation = Sides().Edit(side_)->relations[other_];
        auto& text = Widget<Text>(root_, "Btn_Relation/Label");
        text.SetText(InfluenceRelationText::GetText(relation));
        text.SetColor(InfluenceRelationText::GetColor(relation));
    }
    // Follows the same number that orders the list of sides.
    int SortOrder() const override { return Sides().Find(other_)->sortOrder; }

  private:
    static InfluenceManager& Sides() { return *GameFacade::Find<InfluenceManager>(); }

    const std::string side_, other_;
};

}  // namespace

InfluenceRelationDialog::InfluenceRelationDialog(std::string side)
    : FGDialog("sides/Relations"), side_(std::move(side)) {
    const std::string& name = GameFacade::Find<InfluenceManager>()->Find(side_)->DisplayName();
    // The pattern comes from the text table, so fmt can't check it while compiling. A malformed
    // one throws here, and one without a placeholder leaves out the name.
    Child<Text>("Core/Title").SetText(fmt::format(fmt::runtime(Texts::Get().Find("Sides/RelationsOf")), name));
    OnClick("Core/CloseBtn", &InfluenceRelationDialog::Close);
}

void InfluenceRelationDialog::Show(const std::string& side) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new InfluenceRelationDialog(side)));
}

void InfluenceRelationDialog::OnOpen() {
    auto& list = Child<FGScrollList>("Core/List");
    // Emptied first, or opening again would show each side twice.
    list.CleanAll();
    for (const InfluenceData& other : GameFacade::Find<InfluenceManager>()->All()) {
        if (other.id != side_) list.AddCellRender(std::make_unique<InfluenceRelationCell>(side_, other.id));
    }
    list.SortAllCell();
}

}  // namespace fg
