/*
 * Lists the units that the present map mode offers and passes the MetaID of the tapped one to the
 * callback. OnOpen fills the list from the unit table by way of IsOffered; the close button calls
 * nothing back.
 */
#include "editor/fill/UnitChooserDialog.h"

#include "core/scene/MapMode.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/records/UnitMeta.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGScrollList.h"
#include "ui/widget/IconSpriteResolver.h"

namespace fg {
namespace {

// Each of the two modes has its own field in the record, and zero there keeps the unit out. In
// other modes nothing is offered and the list stays empty.
bool IsOffered(const UnitMeta& unit) {
    switch (CurrentMapMode()) {
        case MapMode::TD:
            return unit.editorTabOther != 0;
        case MapMode::Defence:
            return unit.editorTabDefence != 0;
        default:
            return false;
    }
}

class UnitCell final : public ListCell {
  public:
    UnitCell(const UnitMeta& unit, std::function<void()> choose) : ListCell("editor/UnitCell") {
        root_.SetName(unit.metaID);
        ButtonAt(root_, "Bg").AddListener(this, std::move(choose));
        Widget<Picture>(root_, "Icon").SetSprite(IconSpriteResolver::GetSmallIcon(unit.metaID));
        Widget<Text>(root_, "NameTF").SetText(MetaI18N::GetMetaDisplayName(unit.metaID, true));
        // IsOffered lets units through in two modes only, so the second figure is the one for
        // Defence.
        const int blood = CurrentMapMode() == MapMode::TD ? unit.maxBloodTD : unit.maxBlood;
        Widget<Text>(root_, "AttackTF").SetText(fmt::format("<icon=sword> {}", unit.damage));
        Widget<Text>(root_, "BloodTF").SetText(fmt::format("<icon=heart> {}", blood));
    }
};

}  // namespace

UnitChooserDialog::UnitChooserDialog(Chosen onChosen) : FGDialog("editor/UnitChooser"), onChosen_(std::move(onChosen)) {
    OnClick("Core/CloseBtn", &UnitChooserDialog::Close);
}

void UnitChooserDialog::Show(Chosen onChosen) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new UnitChooserDialog(std::move(onChosen))));
}

void UnitChooserDialog::OnOpen() {
    auto& list = Child<FGScrollList>("Core/List");
    list.CleanAll();
    for (const UnitMeta& unit : ActorConfigTable::Get().Tables().units) {
        if (!IsOffered(unit)) continue;
        // Refers to the table's own record, not to a copy, so the table must stay in place while
        // the dialog is open.
        list.AddCellRender(std::make_unique<UnitCell>(unit, [this, &unit] {
            // The callback belongs to the dialog, so it is called before Close.
            onChosen_(unit.metaID);
            Close();
        }));
    }
}

}  // namespace fg
