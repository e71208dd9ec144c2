#pragma once
#include <string>

#include "core/Common.h"
#include "data/schema/ResourceAmounts.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"

class Proto_GamePlay_KillRewardEffect_RouteMsg;

namespace fg {

class NetMessageRouter;
class OSOHost;
struct Struct_DeadNotifyInfo;

/// Pays for what dies: to the faction that has hurt it last and to the allies of that one. On tower-defence maps, and
/// in the endless game, where honour counts as score too. What the player's own faction gets is told on every peer as
/// Notices::kKillPaid.
class KillRewards final : public Trackable {
  public:
    explicit KillRewards(NetMessageRouter& router);

  private:
    void OnDied(const Struct_DeadNotifyInfo& dead);
    void Pay(const OSOHost& dead, const std::string& influenceID, const ResourceAmounts& reward);
    void OnReceive(const std::string& payload);
    static void Tell(const Proto_GamePlay_KillRewardEffect_RouteMsg& message);

    NetMessageRouter& router_;
};

}  // namespace fg
