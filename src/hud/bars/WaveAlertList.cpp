#include "core/GameSoundManager.h"
#include "engine/frame/Delays.h"
#include "engine/objects/ComponentType.h"
#include "hud/bars/Mono_WaveAlertBar_Basic.h"
#include "hud/marks/Mono_SUI_GuidePath.h"
#include "hud/marks/SceneIcons.h"
#include "play/rules/WinLoseSystem.h"
#include "play/session/ComingWaves.h"
#include "ui/popups/FloatingToast.h"
#include "ui/scene/SceneFlowState.h"
#include "world/influence/GamePlayers.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/time/GameClock.h"

namespace fg {

/// The waves that are on their way to the player: a bar for each at the edge, and its way on the ground.
class WaveAlertList final : public Component {
  public:
    void OnUpdate() override {
        const auto* waves = ComingWaves::Current();
        if (!waves) return;
        std::erase_if(shown_, [&](const Shown& wave) {
            const WaveAlertInfo* alert = waves->all.Find(wave.uid);
            if (IsComing(alert)) return false;
            if (alert && alert->isEarlyFinished)
                Delays::Get().Call(kMoment, this, [called = *alert] { TellWhetherItWaits(called); });
            wave.bar->HideAndDispose();
            FGObjectPool::Recycle(wave.way);
            return true;
        });
        for (const auto& [uid, alert] : waves->all) {
            if (IsComing(&alert) && !IsShown(uid)) Show(alert);
        }
        for (Shown& wave : shown_) {
            if (wave.isAwaited || !AttacksOthers(*waves->all.Find(wave.uid), true)) continue;
            wave.isAwaited = true;
            Delays::Get().Call(kMoment, this, [this, uid = wave.uid] {
                if (IsShown(uid)) FloatingToast::ShowLocalized("Hud/WaveAwaitsYou");
            });
        }
        // While a crate is placed, others show how it would turn them. Once the game is decided nobody need fear them.
        const bool isVisible =
            !SceneFlowState::Get().notifyFlags.isNavCutHintActive && !GameFacade::Find<WinLoseSystem>()->OwnResult();
        for (const Shown& wave : shown_) wave.way->SetVisible(isVisible);
    }

  private:
    static constexpr float kMoment = 0.5f;  // seconds, until the host has let go of sides without players

    struct Shown {
        std::string uid;
        Mono_WaveAlertBar_Basic* bar;
        Mono_SUI_GuidePath* way;
        std::unique_ptr<SceneIcons> mark;  ///< where a train will come out, which doesn't walk
        bool isAwaited = false;            ///< by other sides, who have called it early
    };

    static bool IsComing(const WaveAlertInfo* alert) {
        return alert && !alert->isEarlyFinished && alert->endGameTime > GameClock::Now() &&
               alert->shiLi == GamePlayers::Self().influenceID;
    }

    /// Sides whose players have called it early, or haven't yet.
    static bool AttacksOthers(const WaveAlertInfo& wave, bool whoHaveCalled) {
        return std::ranges::any_of(ComingWaves::Current()->all, [&](const auto& other) {
            const WaveAlertInfo& alert = other.second;
            const bool isSameWave = alert.endGameTime == wave.endGameTime && alert.fromPos == wave.fromPos;
            return isSameWave && alert.shiLi != wave.shiLi && alert.canEarlyFinish &&
                   alert.isEarlyFinished == whoHaveCalled;
        });
    }

    static void TellWhetherItWaits(const WaveAlertInfo& called) {
        if (AttacksOthers(called, false)) FloatingToast::ShowLocalized("Hud/WaveAwaitsOthers");
    }

    bool IsShown(const std::string& uid) const {
        return std::any_of(shown_.begin(), shown_.end(), [&](const Shown& wave) { return wave.uid == uid; });
    }

    void Show(const WaveAlertInfo& alert) {
        constexpr float kMarkHeight = 2.4f;
        auto* bar = FGObjectPool::Request<Mono_WaveAlertBar_Basic>("play/WaveAlert", {.parent = &GetNode()});
        auto* way = FGObjectPool::Request<Mono_SUI_GuidePath>("play/GuidePath");
        if (!bar || !way) return;
        bar->InitAndShow(alert);
        way->ShowPath(alert.fromPos, alert.toPos, Mono_SUI_GuidePath::kWaveAlert,
                      alert.isFlyNav ? PathfindingSetup::kFly : PathfindingSetup::kGround);
        GameSoundManager::Get().PlaySound("Audio_AttackWave_Start");
        shown_.push_back({alert.uid, bar, way, std::make_unique<SceneIcons>()});
        if (alert.fromPos == alert.toPos)
            shown_.back().mark->Add(alert.fromPos + Vec3(0, kMarkHeight, 0), "<color=bad><icon=alert></color>");
    }

    std::vector<Shown> shown_;
};
REGISTER_COMPONENT(WaveAlertList);

}  // namespace fg
