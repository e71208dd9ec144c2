/*
 * Offers the extension of buildings that have an OSO_CP_EconomyEnhance, while SideLevels are
 * active. A building that already counts as extended keeps its button, but with a reason in place
 * of the price. A tap opens EconomyLevelUpDialog and sends no request from here.
 */
#include "dialogs/game/EconomyLevelUpDialog.h"
#include "hud/operate/OperateAction.h"
#include "play/deeds/NetMeg_ClientRequest_AnA_Economy_Enhance.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "world/combat/SideLevels.h"
#include "world/influence/GamePlayers.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/OSO_CP_EconomyEnhance.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// Opens the sheet in which an economy building is extended for honour.
class EconomyAnalysisAction final : public OperateAction {
    bool IsAvailable(const OSOHost& host) const override {
        return SideLevels::AreActive() && host.TryGetComponent<OSO_CP_EconomyEnhance>();
    }
    const char* Refusal(const OSOHost& host) const override {
        return OSO_CP_EconomyEnhance::Counts(host) ? "Deed/Extended" : nullptr;
    }
    std::string Price(const OSOHost& host) const override {
        const NetMeg_ClientRequest_AnA_Economy_Enhance extend{.uniqueID = host.Container().UniqueID()};
        const PlayerVo& self = GamePlayers::Self();
        // Refusal serves as the test for an extended building, which has no price left to show.
        // For the others the price is worked out for the player's own side.
        return Refusal(host) ? "" : ResourceAmountDisplay::Price(extend.Price(self));
    }
    void OnClick(OSOHost& host) override { EconomyLevelUpDialog::Open(host); }
};
REGISTER_KIND(OperateAction, EconomyAnalysisAction, "AnA_Economy");

}  // namespace
}  // namespace fg
