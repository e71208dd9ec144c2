#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "proto_main_game_gameplay.pb.h"

namespace fg {

class NetMessageRouter;

/// Tells players what a script has given them: a manager of every game.
class RewardFlyDisplay : public Trackable {
  public:
    explicit RewardFlyDisplay(NetMessageRouter& router);

    /// On the host: to all players whom it is for, the one at this device too.
    void Send(const Proto_GamePlay_RewardItem_RouteMsg& reward);
    /// The player of this device gets something. What a thing on the map gives is shown over that, see
    /// Notices::kKillPaid.
    Event<const Proto_GamePlay_RewardItem_RouteMsg&> onReward;

  private:
    void OnRouteBytes(const std::string& payload);
    void Handle(const Proto_GamePlay_RewardItem_RouteMsg& reward);

    NetMessageRouter& router_;
};

}  // namespace fg
