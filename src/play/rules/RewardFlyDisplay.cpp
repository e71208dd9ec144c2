#include "play/rules/RewardFlyDisplay.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "data/schema/MessageIO.h"
#include "net/NetMessageRouter.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {
constexpr uint8_t kRouteReward = 14;
enum RewardTarget { kFactions = 1, kPlayers = 2 };
}  // namespace

RewardFlyDisplay::RewardFlyDisplay(NetMessageRouter& router) : router_(router) {
    router.RegisterHandler(kRouteReward, this, &RewardFlyDisplay::OnRouteBytes);
}

void RewardFlyDisplay::Send(const Proto_GamePlay_RewardItem_RouteMsg& reward) {
    Proto_GamePlay_RewardItem_RouteMsg copy = reward;
    if (router_.HasRemoteClients()) router_.Send(kRouteReward, WriteMessage(copy));
    Handle(reward);
}

void RewardFlyDisplay::OnRouteBytes(const std::string& payload) {
    Proto_GamePlay_RewardItem_RouteMsg reward;
    if (ReadMessage(payload, reward, "reward")) Handle(reward);
}

void RewardFlyDisplay::Handle(const Proto_GamePlay_RewardItem_RouteMsg& reward) {
    const auto* game = Mono_GamePlay_GlobalData::Current();
    if (!game) return;
    const PlayerVo& self = game->Quick_SelfPlayerVo();
    const auto& targets = reward.arglist();
    const auto isAmong = [&](const std::string& id) {
        return std::find(targets.begin(), targets.end(), id) != targets.end();
    };
    if (reward.targettype() == kFactions && !isAmong(self.influenceID)) return;
    if (reward.targettype() == kPlayers && !isAmong(self.uid)) return;
    const OSOHost* giver = GameFacade::Find<OSOServices>()->hosts.GetHost(reward.osouniqueid());
    if (giver && reward.metaid().empty()) {
        FarrowgateFacade::NOTIFY().Broadcast(Notices::kKillPaid, ResourceAmounts::FromBytes(reward.economybytes()),
                                             giver->Root().Position());
    } else {
        onReward(reward);
    }
}

}  // namespace fg
