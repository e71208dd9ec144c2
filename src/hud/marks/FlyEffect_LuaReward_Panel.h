#pragma once
#include "core/pool/FG_Recyclable_Mono.h"

class Proto_GamePlay_RewardItem_RouteMsg;

namespace fg {

/// Shows the player what a script has given them.
class FlyEffect_LuaReward_Panel final : public FG_Recyclable_Mono {
  public:
    /// After so many seconds.
    static void Show(Node& parent, const Proto_GamePlay_RewardItem_RouteMsg& reward, float delay);

  private:
    void Rise();
};

}  // namespace fg
