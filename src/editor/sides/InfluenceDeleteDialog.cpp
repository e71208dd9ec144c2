#include "editor/sides/InfluenceDeleteDialog.h"

#include "core/scene/GameFacade.h"
#include "editor/sides/InfluenceChooserDialog.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "ui/framework/dialog/FGDialogManager.h"
#include "ui/framework/widget/FGButton.h"
#include "ui/framework/widget/FGToggleGroup.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOServices.h"

namespace fg {

InfluenceDeleteDialog::InfluenceDeleteDialog(std::string side) : FGDialog("sides/Delete"), side_(std::move(side)) {
    auto& ways = Child<FGToggleGroup>("Core/Group");
    ways.SetSelectBtn("Switch");
    ways.AddOnChangeListener({this, &InfluenceDeleteDialog::Refresh});
    OnClick("Core/Heir/ChoiceBtn", [this] {
        InfluenceChooserDialog::Show({this, [this](const InfluenceData& heir) { heir_ = heir.id; }}, side_);
    });
    OnClick("Core/OkBtn", &InfluenceDeleteDialog::Confirm);
    OnClick("Core/CloseBtn", &InfluenceDeleteDialog::Close);
}

void InfluenceDeleteDialog::Show(const std::string& side) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new InfluenceDeleteDialog(side)));
}

bool InfluenceDeleteDialog::IsHandedOver() const {
    return Child<FGToggleGroup>("Core/Group").SelectBtnName() == "Switch";
}

void InfluenceDeleteDialog::Refresh() {
    const InfluenceManager& sides = *GameFacade::Find<InfluenceManager>();
    Child<Text>("Core/NameTF").SetText(sides.Find(side_)->DisplayName());
    Child<FGButton>("Core/OkBtn").SetInteractable(!IsHandedOver() || !heir_.empty());
    ChildNode("Core/Heir").SetActive(IsHandedOver());
    const InfluenceData* heir = sides.Find(heir_);
    ChildNode("Core/Heir/Group_HaveTarget").SetActive(heir);
    ChildNode("Core/Heir/Group_NoTarget").SetActive(!heir);
    if (!heir) return;
    Child<Picture>("Core/Heir/Group_HaveTarget/Img_Color").SetColor(heir->color);
    Child<Text>("Core/Heir/Group_HaveTarget/NameTF").SetText(heir->DisplayName());
}

void InfluenceDeleteDialog::Confirm() {
    InfluenceManager& sides = *GameFacade::Find<InfluenceManager>();
    OSOServices& objects = *GameFacade::Find<OSOServices>();
    IsHandedOver() ? sides.RemoveInfluenceSwitchMembers(side_, heir_, objects)
                   : sides.RemoveInfluenceDisposeMembers(side_, objects);
    Close();
}

}  // namespace fg
