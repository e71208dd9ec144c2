/*
 * Offers to tear down a building whose property allows it, with the refund in place of a price. A
 * tap only opens a ConfirmDialog, and the TearDown request is sent from the dialog's first
 * callback. That callback carries the building's id, so it needs no pointer to the building when
 * the answer comes.
 */
#include <cmath>

#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/objects/Properties.h"
#include "engine/ui/text/Texts.h"
#include "hud/operate/OperateAction.h"
#include "play/deeds/Deed.h"
#include "play/deeds/TearDown.h"
#include "play/economy/EconomyCostChecker.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/ConfirmDialog.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// Pulls it down, once the player is sure.
class DeleteAction final : public OperateAction {
    bool IsAvailable(const OSOHost& host) const override {
        return host.Property(Properties::kIsCanDelete).value_or(false);
    }
    std::string Price(const OSOHost& host) const override {
        const Mono_OSO_Container_Core& building = host.Container();
        ResourceAmounts refund =
            GameFacade::Find<EconomyCostChecker>()->GetRefund(building.OSO_InstanceID(), building.MetaID());
        // Each entry of kAll names a member of ResourceAmounts, so one loop rounds every amount
        // listed there: 12.5 becomes 12.
        for (const auto& each : ResourceAmounts::kAll)  // as the stocks are shown: half a coin can't be spent
            refund.*each.amount = std::floor(refund.*each.amount);
        return ResourceAmountDisplay::Change(refund);
    }
    void OnClick(OSOHost& host) override {
        const std::string key = "Manual/ConfirmDelete_Build", &metaID = host.Container().MetaID();
        auto question = std::make_unique<ConfirmDialog>(
            Texts::Fill(Texts::Get().Find(key), "{}", MetaI18N::GetMetaDisplayName(metaID, true)), key,
            Callback<>(this, [id = host.Container().UniqueID()] { Deeds::Ask(TearDown{.building = id}); }),
            Callback<>());
        // This has to come before the move, after which question is null. If the building is lost
        // while the dialog is open, the dialog closes.
        host.onLost.Add(question.get(), &ConfirmDialog::Close);
        FGDialogManager::Get().OpenPopup(std::move(question));
    }
};
REGISTER_KIND(OperateAction, DeleteAction, "Delete");

}  // namespace
}  // namespace fg
