#include "core/scene/GameFacade.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Delays.h"
#include "engine/objects/ComponentType.h"
#include "input/GameCameraManager.h"
#include "services/FirstTimeFlags.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/scene/SceneFlowState.h"
#include "world/combat/DamageTarget.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {

/// Takes the player near when the first wave of the campaign meets the defenders, and back again: from then on they
/// know who is who.
class FirstFight final : public Component {
  public:
    void OnStart() override {
        isAwaited_ =
            SceneFlowState::Get().enterArgs.recordsProgress && FirstTimeFlags::IsFirstTime(Introduction::Fight);
    }

    void OnUpdate() override {
        constexpr double kInterval = 0.3;  // seconds of game time
        const double now = Clock::Get().Now();
        if (!isAwaited_ || now < nextLook_) return;
        nextLook_ = now + kInterval;
        const bool isPlayerFree =
            SceneFlowState::Get().notifyFlags.IsAllClear() && !FGDialogManager::Get().HasOpenDialog();
        if (const OSOHost* foe = isPlayerFree ? FindStruckFoe() : nullptr) Dive(foe->Root().Position());
    }

  private:
    static const OSOHost* FindStruckFoe() {
        constexpr double kJustNow = 0.5;
        const auto& sides = *GameFacade::Find<InfluenceManager>();
        const InfluenceData* own = sides.GetSelfPlayerInfluence();
        for (const OSOHost* host : GameFacade::Find<OSOServices>()->hosts.All()) {
            const DamageTarget* target = host->Target();
            if (own && target && target->IsUnit() && Clock::Get().Now() - target->LastHurt() < kJustNow &&
                sides.IsHostile(own->id, target->ShiLi_String()))
                return host;
        }
        return nullptr;
    }

    void Dive(Vec3 fight) {
        constexpr float kFlight = 0.9f, kStay = 3.5f;  // real seconds
        isAwaited_ = false;
        FirstTimeFlags::MarkDone(Introduction::Fight);
        auto& camera = *GameFacade::Find<GameCameraManager>();
        const Vec3 before = camera.FocusPosition();
        const float size = camera.GetOrthographicSize();
        camera.FlyTo(fight, GameCameraManager::kMinOrthographicSize, kFlight);
        Delays::Get().Call(kFlight + kStay,
                           {this,
                            [&camera, fight, before, size] {
                                const bool isStillThere = camera.FocusPosition() == Vec3(fight.x, 0, fight.z);
                                if (isStillThere) camera.FlyTo(before, size, kFlight);
                            }},
                           TimeKind::Real);
    }

    bool isAwaited_ = false;
    double nextLook_ = 0;
};
REGISTER_COMPONENT(FirstFight);

}  // namespace fg
