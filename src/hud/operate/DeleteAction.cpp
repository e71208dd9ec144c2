#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/objects/Properties.h"
#include "hud/operate/OperateAction.h"
#include "play/deeds/Deed.h"
#include "play/deeds/TearDown.h"
#include "play/economy/EconomyCostChecker.h"
#include "play/economy/ResourceAmountDisplay.h"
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
        const ResourceAmounts refund = GameFacade::Find<EconomyCostChecker>()->GetRefund(host.Container().MetaID());
        return ResourceAmountDisplay::Change(refund);
    }
    void OnClick(OSOHost& host) override {
        const Mono_OSO_Container_Core& container = host.Container();
        ConfirmDialog::ShowLocalized("Manual/ConfirmDelete_Build",
                                     {this, [id = container.UniqueID()] { Deeds::Ask(TearDown{.building = id}); }}, {},
                                     MetaI18N::GetMetaDisplayName(container.MetaID(), true));
    }
};
REGISTER_KIND(OperateAction, DeleteAction, "Delete");

}  // namespace
}  // namespace fg
