#include "core/scene/GameFacade.h"
#include "engine/frame/Delays.h"
#include "engine/net/NetSession.h"
#include "world/combat/DeathEffect.h"
#include "world/combat/deaths/Remains.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOServices.h"

namespace fg {

/// Bursts, and a moment later somebody small stands where he stood, unless he was the players' own: whoever gets the
/// letter has won.
class DeadEffect_TutorialRockMan final : public Ability, public IDeathEffect {
  public:
    void Play(DeadReason, Callback<> finished) override {
        constexpr float kUntilGone = 1, kUntilTheSmallOneStands = 2;
        Remains{.sound = "Audio_Building_Explode"}.Replace(Host());
        Delays::Get().Call(kUntilGone, std::move(finished));
        if (!Services().net.IsServer()) return;
        if (GameFacade::Find<InfluenceManager>()->IsPlayed(Container().ShiLi_Side())) return;
        Services().arrivals.Expect({.unit = {.position = Root().Position()},
                                    .seconds = kUntilTheSmallOneStands,
                                    .herald = "NetSync_Tutorial_RockTiny"});
    }
};
REGISTER_ABILITY(DeadEffect_TutorialRockMan);

}  // namespace fg
