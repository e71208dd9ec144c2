#include "core/scene/GameSystem.h"
#include "engine/frame/Clock.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/combat/StatusFx_Cp.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/OSO_CP_Sign.h"

namespace fg {
namespace {

template <class Sign>
void Renew(const OSOHost& host) {
    auto* sign = host.TryGetComponent<Sign>();
    if (sign && sign->TickInterval() >= 0) sign->OnTick();
}

}  // namespace

/// Bars and signs come and go with the view, in the game's time. While that stands still the player looks around all
/// the same, to see what needs repair and where to build.
class SignsInPause final : public GameSystem {
  public:
    static constexpr Runs kRuns{.turn = TickStep::Camera};

    void Tick() override {
        constexpr double kInterval = 0.1;
        const Clock& clock = Clock::Get();
        if (clock.TimeScale() > 0 || clock.RealNow() < next_) return;
        next_ = clock.RealNow() + kInterval;
        for (const OSOHost* host : GameFacade::Find<OSOServices>()->hosts.All()) {
            if (host->IsDead()) continue;
            Renew<OSO_CP_Blood>(*host);
            Renew<StatusFx_Cp>(*host);
            Renew<OSO_CP_Sign>(*host);
        }
    }

  private:
    double next_ = 0;  // real time
};
REGISTER_SYSTEM(SignsInPause);

}  // namespace fg
