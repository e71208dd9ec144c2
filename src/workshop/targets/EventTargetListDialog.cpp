#include "workshop/targets/EventTargetListDialog.h"

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/MetaI18N.h"
#include "editor/pick/MapTilePickTool.h"
#include "engine/ui/text/Text.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGScrollList.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

class EventTargetItemCell final : public ListCell {
  public:
    EventTargetItemCell(const std::string& name, const Callback<>& onEdit, const Callback<>& onDelete)
        : ListCell("workshop/TargetRow") {
        Widget<Text>(root_, "NameTF").SetText(name);
        ButtonAt(root_, "Btn_Edit").AddListener(this, [onEdit] { onEdit(); });
        ButtonAt(root_, "Btn_Delete").AddListener(this, [onDelete] { onDelete(); });
    }
};

const OSOHost* FindTarget(const std::string& instanceID) {
    return GameFacade::Find<OSOServices>()->hosts.FindHostByInstanceID(instanceID);
}

std::string NameOf(const OSOHost& host) {
    const InfluenceData* owner = GameFacade::Find<InfluenceManager>()->Find(host.Container().ShiLi_String());
    return MetaI18N::GetObjectDisplayName(host.Container().MetaID(), true, owner ? owner->DisplayName() : "");
}

}  // namespace

EventTargetListDialog::EventTargetListDialog(std::vector<std::string>& targets, Callback<> onClose)
    : FGDialog("workshop/TargetList"), targets_(targets), onClose_(std::move(onClose)) {
    OnClick("Core/CloseBtn", [this] {
        onClose_();
        Close();
    });
}

void EventTargetListDialog::Show(std::vector<std::string>& targets, Callback<> onClose) {
    FGDialogManager::Get().OpenWindow(
        std::unique_ptr<FGDialog>(new EventTargetListDialog(targets, std::move(onClose))));
}

/// Those that have gone stay in the list, without a row.
void EventTargetListDialog::Rebuild() {
    auto& list = Child<FGScrollList>("Core/List");
    list.CleanAll();
    for (size_t i = 0; i < targets_.size(); ++i) {
        const OSOHost* target = FindTarget(targets_[i]);
        if (!target) continue;
        const Callback<> edit(this, [this, i] { Edit(i); }), remove(this, [this, i] { Delete(i); });
        list.AddCellRender(std::make_unique<EventTargetItemCell>(NameOf(*target), edit, remove));
    }
    list.AddCellRender(std::make_unique<AddCell>("editor/AddTextRow", Callback<>(this, &EventTargetListDialog::Add)));
}

void EventTargetListDialog::Add() {
    GameFacade::Find<MapTilePickTool>()->Open(
        TilePickMode::PickObject, IVec2(-1),
        {this, [this](IVec2, OSOHost* host) { targets_.push_back(host->Container().OSO_InstanceID()); }});
}

void EventTargetListDialog::Edit(size_t index) {
    const OSOHost* target = FindTarget(targets_[index]);
    const IVec2 tile = target ? FGCommonUtil::CellKey(target->Root().Position()) : IVec2(-1);
    GameFacade::Find<MapTilePickTool>()->Open(
        TilePickMode::PickObject, tile,
        {this, [this, index](IVec2, OSOHost* host) { targets_[index] = host->Container().OSO_InstanceID(); }});
}

void EventTargetListDialog::Delete(size_t index) {
    targets_.erase(targets_.begin() + static_cast<std::ptrdiff_t>(index));
    Rebuild();
}

}  // namespace fg
