#include "dialogs/game/ObjectLevelUpDialog.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/meta/MetaI18N.h"
#include "dialogs/game/LevelUpRow.h"
#include "engine/ui/text/Text.h"
#include "play/deeds/Deed.h"
#include "play/economy/AnALevelDisplay.h"
#include "world/objects/OSOHost.h"

namespace fg {

ObjectLevelUpDialog::ObjectLevelUpDialog(OSOHost* building) : SideSheet("play/ObjectLevelUp") {
    if (building) building->onLost.Add(this, &ObjectLevelUpDialog::Close);
    auto row = std::make_unique<LevelUpRow>(building);
    row_ = row.get();
    row->onLevelChanged.Add(this, &ObjectLevelUpDialog::Refresh);
    row->onBought.Add(this, &ObjectLevelUpDialog::Close);
    Child<FGScrollList>("Core/Panel/List").AddCellRender(std::move(row));
    for (const Notice<>* notice : {&Notices::kOwnStoreChanged, &Notices::kAnAChanged, &Notices::kEconomyCounted})
        FarrowgateFacade::NOTIFY().AddListener(*notice, this, &ObjectLevelUpDialog::Refresh);
}

void ObjectLevelUpDialog::Open(OSOHost* building) {
    OpenSheet(std::unique_ptr<SideSheet>(new ObjectLevelUpDialog(building)));
}

void ObjectLevelUpDialog::Refresh() {
    const char* refusal = Deeds::Refusal(row_->What());
    Child<Text>("Core/Panel/HintTF")
        .SetText(refusal ? MetaI18N::Translate(refusal) : AnALevelDisplay::Gain(row_->What()));
    Child<FGScrollList>("Core/Panel/List").Refresh();
}

}  // namespace fg
