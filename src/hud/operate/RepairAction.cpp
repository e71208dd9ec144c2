/*
 * Adds the action that repairs a damaged object. The refusal check and the click build the same
 * request from the container's unique ID, so what is tested is what is asked for. The price shown
 * is the fixed RepairSystem::kGold, whatever the host.
 */
#include "hud/operate/OperateAction.h"
#include "play/deeds/Deed.h"
#include "play/deeds/NetMsg_ClientRequest_Repair_Building.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "play/rules/RepairSystem.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

class RepairAction final : public OperateAction {
    using Repair = NetMsg_ClientRequest_Repair_Building;

    bool IsAvailable(const OSOHost& host) const override { return RepairSystem::IsDamaged(host); }
    const char* Refusal(const OSOHost& host) const override {
        return Deeds::Refusal(Repair{.uniqueID = host.Container().UniqueID()});
    }
    std::string Price(const OSOHost&) const override {
        return ResourceAmountDisplay::Price({.gold = RepairSystem::kGold});
    }
    void OnClick(OSOHost& host) override { Deeds::Ask(Repair{.uniqueID = host.Container().UniqueID()}); }
};
REGISTER_KIND(OperateAction, RepairAction, "Repair");

}  // namespace
}  // namespace fg
