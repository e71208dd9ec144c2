/*
 * Shows the account's towers in a row of slots and opens the chooser on a tap. The slots are
 * filled from the account, never from the chooser's answer directly.
 */
#include "dialogs/choice/TowerChoicePanel.h"

#include "dialogs/choice/StringListChooserDialog.h"
#include "services/AccountStore.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

REGISTER_COMPONENT(TowerChoicePanel);

void TowerChoicePanel::OnStart() {
    // There are as many slots as towers can be taken, so free places are seen too.
    for (int i = 0; i < PlayerVo::kMostTowers; ++i)
        slots_.emplace_back(NodeAt(GetNode(), "Tower_" + std::to_string(i)), static_cast<size_t>(i));
    ButtonAt(GetNode(), "Btn_ChoiceTower").AddListener(this, &TowerChoicePanel::Choose);
    Refresh();
}

void TowerChoicePanel::Choose() {
    // The mode is read at the tap; a later SetMapMode counts from the next opening.
    StringListChooserDialog::Show(mode_, PlayerVo::kMostTowers, AccountStore::Get().TowerChoice(),
                                  {this, &TowerChoicePanel::SetChoice});
}

void TowerChoicePanel::SetChoice(const std::vector<std::string>& towers) {
    // Stored first, because Refresh and the listeners of onChosen rely on the account.
    AccountStore::Get().SetTowerChoice(towers);
    Refresh();
    onChosen();
}

void TowerChoicePanel::Refresh() {
    for (MetaSlotView& slot : slots_) slot.Show(AccountStore::Get().TowerChoice());
}

}  // namespace fg
