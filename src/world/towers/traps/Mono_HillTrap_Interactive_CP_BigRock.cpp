/*
 * Turns a script's event into a rolling rock: OnReceiveEvent starts the clip and a delayed
 * Release, which sends the projectile from the trap along its forward direction. Rock and clip
 * keep separate times. Each event puts the release off anew, while the clip can't start again
 * until two seconds after its last start.
 */
#include "core/scene/GameFacade.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Delays.h"
#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/combat/SideLevels.h"
#include "world/objects/Ability.h"
#include "world/objects/IOSO_EventReceiver.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/units/ActorAnimation.h"

namespace fg {

/// Lets a rock roll down its hill when a script says "Default" to it.
class Mono_HillTrap_Interactive_CP_BigRock final : public Ability, public IOSO_EventReceiver {
  public:
    struct Settings {
        std::string shot;
        std::string sound;
    };
    static void DescribeFields(SettingsOf<Mono_HillTrap_Interactive_CP_BigRock>& fields) {
        fields.Add("shot", &Settings::shot);
        fields.Add("sound", &Settings::sound);
    }
    explicit Mono_HillTrap_Interactive_CP_BigRock(const Settings& settings) : settings_(settings) {}

    void OnBegin(const OSOInitContext&) override {
        animation_ = Root().Get<ActorAnimation>();
        animation_->played.Add(this, &Mono_HillTrap_Interactive_CP_BigRock::OnPlayed);
    }
    // A release that is still waiting would otherwise call into a trap that has ended.
    void OnEnd() override { pending_.Cancel(); }

    bool OnReceiveEvent(const std::string& event) override {
        constexpr float kUntilItRolls = 0.8f, kUntilItMovesAgain = 2;
        // The second word is Chinese for default, so scripts may use either. Anything else is
        // reported as not handled.
        if (event != "Default" && event != "默认") return false;
        // At most one rock is pending: events at 0 and 0.5 seconds give a single one at 1.3, not
        // two at 0.8 and 1.3.
        pending_.Cancel();
        pending_ = Delays::Get().Call(kUntilItRolls, this, &Mono_HillTrap_Interactive_CP_BigRock::Release);
        const double now = Clock::Get().Now();
        // The event still counts as handled and its rock still comes. Events at 0 and 1 give rocks
        // at 0.8 and 1.8, but only one start of the clip.
        if (now < movesAgainAt_) return true;
        movesAgainAt_ = now + kUntilItMovesAgain;
        animation_->Play(ActorTrigger::Attack);
        return true;
    }

  private:
    void Release() {
        constexpr int kStrength = 10'000, kStrengthAnA = 15'000;
        const Vec3 start = Root().Position();
        // The hit is put together here in full: 10,000 damage, or 15,000 while side levels are
        // active, under the trap's own id, side and attack level.
        GameFacade::Find<BulletSpawnNetSync>()->SendBulletInfo(
            {.resName = settings_.shot,
             .start = start,
             .end = start + Root().Forward(),
             .hit = {.damage = SideLevels::AreActive() ? kStrengthAnA : kStrength,
                     .attackerUniqueID = Container().UniqueID(),
                     .attackerInfluenceID = Container().ShiLi_String(),
                     .attackLevel = OSO_CP_AnAInfo::Of(Host()).attackLevel}});
    }
    /// On every peer.
    void OnPlayed(ActorTrigger trigger) {
        if (trigger == ActorTrigger::Attack || trigger == ActorTrigger::AttackAgain)
            FxSpawner::PlaySoundAt(settings_.sound, Root().Position());
    }

    const Settings settings_;
    ActorAnimation* animation_ = nullptr;
    DelayHandle pending_;
    double movesAgainAt_ = 0;  ///< game time
};
REGISTER_ABILITY(Mono_HillTrap_Interactive_CP_BigRock);

}  // namespace fg
