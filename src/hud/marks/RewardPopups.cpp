/*
 * Queues reward effects in time: each message from RewardFlyDisplay takes the next free start, and
 * the panel gets the delay until then.
 */
#include "core/scene/GameFacade.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "hud/marks/FlyEffect_LuaReward_Panel.h"
#include "play/rules/RewardFlyDisplay.h"

namespace fg {

/// One reward after the other.
class RewardPopups final : public Component {
  public:
    void OnStart() override {
        GameFacade::Find<RewardFlyDisplay>()->onReward.Add(
            Callback<const Proto_GamePlay_RewardItem_RouteMsg&>(this, &RewardPopups::OnReward));
    }

  private:
    void OnReward(const Proto_GamePlay_RewardItem_RouteMsg& reward) {
        constexpr double kGap = 0.7;  // seconds
        const double now = Clock::Get().RealNow();
        // Rewards at 10.0, 10.1 and 10.2 get delays of 0, 0.6 and 1.2; after a pause the start
        // falls back to now.
        const double start = std::max(next_, now);
        FlyEffect_LuaReward_Panel::Show(GetNode(), reward, static_cast<float>(start - now));
        next_ = start + kGap;
    }

    double next_ = 0;
};
REGISTER_COMPONENT(RewardPopups);

}  // namespace fg
