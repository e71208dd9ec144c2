/*
 * Takes one side off the map after asking what becomes of its things: they pass to an heir or
 * vanish with it. The toggle group and `heir_` hold the answer, and Refresh derives the state of
 * the widgets from both. Confirm hands it to RemoveSide, which records how to undo the change
 * before it removes the side. BringBack is the undo step for the side itself.
 */
#include "editor/sides/InfluenceDeleteDialog.h"

#include "core/scene/GameFacade.h"
#include "editor/brushes/EditHistory.h"
#include "editor/objects/EditedObjects.h"
#include "editor/sides/InfluenceChooserDialog.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGToggleGroup.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

// Makes the side anew under its old id and copies the saved data over it. The copied relations are
// then cleared and built up again through CycleRelation. Does nothing more if the id can't be
// created.
void BringBack(const InfluenceData& side) {
    InfluenceManager& sides = *GameFacade::Find<InfluenceManager>();
    InfluenceData* back = sides.CreateInfluence(side.id);
    if (!back) return;
    *back = side;
    back->relations.clear();
    constexpr int kRelations = 3;  // one comes after the other
    for (const auto& [other, relation] : side.relations) {
        // Steps on until the relation is the saved one: from neutral to enemies takes two calls,
        // by way of allies. The bound ends the loop even if the saved value never comes up.
        for (int i = 0; i < kRelations && sides.Edit(side.id)->relations[other] != relation; ++i)
            sides.CycleRelation(side.id, other);
    }
}

/// Can be undone, with all that becomes of its things. No `heir`: they go, too.
void RemoveSide(const std::string& id, const std::string& heir) {
    InfluenceManager& sides = *GameFacade::Find<InfluenceManager>();
    OSOServices& objects = *GameFacade::Find<OSOServices>();
    EditHistory& history = *GameFacade::Find<EditHistory>();
    std::vector<Ref<OSOHost>> things;
    // Collected before anything is removed, since removing one thing can take others with it. The
    // Refs let the next loop ask whether each is still there.
    for (OSOHost* thing : objects.hosts.All()) {
        if (thing->Container().ShiLi_String() == id) things.push_back(thing);
    }
    history.Begin();
    for (const Ref<OSOHost>& thing : things) {
        if (!thing || thing->IsDead()) continue;  // it stood upon another one
        if (heir.empty()) {
            GameFacade::Find<EditedObjects>()->Remove(*thing);
        } else {
            // Keeps the thing's id and looks it up when the undo runs; one that is gone by then is
            // passed over.
            history.Add([&objects, id, thingID = thing->Container().UniqueID()] {
                if (OSOHost* given = objects.hosts.GetHost(thingID)) given->Container().ServerOnly_SwitchInfluence(id);
            });
        }
    }
    // Copies the side while it still exists, so this has to come before the removal. It is added
    // last: undone backwards, the side is there again before its things are given back to it.
    history.Add([side = *sides.Find(id)] { BringBack(side); });
    heir.empty() ? sides.RemoveInfluenceDisposeMembers(id, objects)
                 : sides.RemoveInfluenceSwitchMembers(id, heir, objects);
}

}  // namespace

InfluenceDeleteDialog::InfluenceDeleteDialog(std::string side) : FGDialog("sides/Delete"), side_(std::move(side)) {
    auto& ways = Child<FGToggleGroup>("Core/Group");
    // Selected before the listener is added, so this doesn't call Refresh yet; OnOpen does that
    // first.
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
    // OK stays off while a handover is chosen without an heir. RemoveSide would take the empty id
    // as the order to remove the things as well.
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
    // An heir picked before the user changed to the other way is left out here.
    RemoveSide(side_, IsHandedOver() ? heir_ : "");
    Close();
}

}  // namespace fg
