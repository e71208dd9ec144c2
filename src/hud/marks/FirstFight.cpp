#include "core/scene/GameFacade.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "input/GameCameraManager.h"
#include "play/heroes/HeroAttackTargetSelect.h"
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
        if (isNear_) return ComeBack();
        constexpr double kInterval = 0.3;  // seconds of game time
        const double now = Clock::Get().Now();
        if (!isAwaited_ || now < nextLook_) return;
        nextLook_ = now + kInterval;
        if (const OSOHost* foe = IsPlayerFree() ? FindStruckFoe() : nullptr) Dive(foe->Root().Position());
    }

  private:
    static constexpr float kFlight = 0.9f, kStay = 3.5f;  ///< real seconds

    /// Or the land would slide away under the finger with which he aims or builds.
    static bool IsPlayerFree() {
        return SceneFlowState::Get().notifyFlags.IsAllClear() && !FGDialogManager::Get().HasOpenDialog() &&
               !GameFacade::Find<HeroAttackTargetSelect>()->IsAiming();
    }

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
        isAwaited_ = false;
        isNear_ = true;
        FirstTimeFlags::MarkDone(Introduction::Fight);
        auto& camera = *GameFacade::Find<GameCameraManager>();
        fight_ = {fight.x, 0, fight.z};
        before_ = camera.FocusPosition();
        sizeBefore_ = camera.GetOrthographicSize();
        stayUntil_ = Clock::Get().RealNow() + kFlight + kStay;
        camera.FlyTo(fight, GameCameraManager::kMinOrthographicSize, kFlight);
    }

    void ComeBack() {
        constexpr double kWatch = 2;  // real seconds, to see what the skill does
        const double now = Clock::Get().RealNow();
        if (!IsPlayerFree()) stayUntil_ = std::max(stayUntil_, now + kWatch);
        if (now < stayUntil_) return;
        isNear_ = false;
        auto& camera = *GameFacade::Find<GameCameraManager>();
        const bool isUntouched =
            camera.FocusPosition() == fight_ && camera.GetOrthographicSize() == GameCameraManager::kMinOrthographicSize;
        if (isUntouched) camera.FlyTo(before_, sizeBefore_, kFlight);
    }

    bool isAwaited_ = false;
    double nextLook_ = 0;

    bool isNear_ = false;
    Vec3 fight_{0}, before_{0};
    float sizeBefore_ = 0;
    double stayUntil_ = 0;
};
REGISTER_COMPONENT(FirstFight);

}  // namespace fg
