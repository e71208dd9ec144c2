/*
 * Spreads an attack over four or five bursts with random pauses, each sending five to seven
 * rockets to random places nearby. The hit is made once at the start, and all rockets of the
 * attack carry it. Sight and sound hang on the played triggers instead: Skill lights the fuse, an
 * attack trigger means a burst, and whatever else is played while the fuse burns means the end.
 */
#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/objects/OSOHost.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/towers/TowerAttackCycle_Cp.h"
#include "world/towers/TowerShot.h"
#include "world/units/ActorAnimation.h"

namespace fg {

/// Its fuse burns while it sends up bursts of rockets that come down anywhere around it, and it bursts itself at the
/// end.
class Mono_Firework_Attack final : public TowerAttackCycle_Cp {
  public:
    struct Settings {
        std::string shot;   ///< each rocket
        std::string spark;  ///< of the fuse
        std::string smoke;  ///< the effect of each burst
        std::string explosion;
        std::string startSound;
        std::string sound;     ///< of each burst
        std::string endSound;  ///< of the explosion
        AttackShow Show() const {
            // Six is the middle of the five to seven rockets that Burst sends.
            return {.shot = shot, .from = TowerShot::kMuzzle, .flash = smoke, .sound = sound, .shots = 6};
        }
    };
    static void DescribeFields(SettingsOf<Mono_Firework_Attack>& fields) {
        fields.Add("shot", &Settings::shot);
        fields.Add("spark", &Settings::spark);
        fields.Add("smoke", &Settings::smoke);
        fields.Add("explosion", &Settings::explosion);
        fields.Add("startSound", &Settings::startSound);
        fields.Add("sound", &Settings::sound);
        fields.Add("endSound", &Settings::endSound);
    }
    explicit Mono_Firework_Attack(const Settings& settings) : settings_(settings), shot_(settings.shot) {}

    void OnBegin(const OSOInitContext& context) override {
        TowerAttackCycle_Cp::OnBegin(context);
        Animation().played.Add(this, &Mono_Firework_Attack::OnPlayed);
        // Whoever comes back to a friend's game may find it burning.
        const ActorTrigger playing = Animation().Playing();
        // Only the fuse is lit here. The start sound is left out, as the attack began earlier.
        if (playing == ActorTrigger::Skill || IsBurst(playing)) Light();
    }
    void OnEnd() override {
        TowerAttackCycle_Cp::OnEnd();
        // The spark comes from the pool and has to go back there, even if the trap ends in the
        // middle of an attack.
        Extinguish();
    }

  protected:
    void OnAttackBegin() override {
        constexpr int kFewest = 4, kMost = 5;
        // Index(2) adds 0 or 1 to the four.
        burstsLeft_ = kFewest + Random::Get().Index(kMost - kFewest + 1);
        hit_ = AttackProperty().CreateHitInfo();
        Animation().Play(ActorTrigger::Skill);
        Wait();
    }

    void OnAttack() override {
        if (Clock::Get().Now() < nextBurst_) return;
        // Played anew for each burst, because OnPlayed makes the smoke and the sound from this
        // trigger.
        Animation().Play(ActorTrigger::Attack);
        Burst();
        // Counted after the rockets are sent, so the last burst still fires, and no pause is drawn
        // after it.
        if (--burstsLeft_ == 0) return FinishAttack();
        Wait();
    }

  private:
    void Wait() { nextBurst_ = Clock::Get().Now() + Random::Get().Range(0.5f, 2.5f); }

    void Burst() {
        constexpr int kFewest = 5, kMost = 7, kReach = 6;  // tiles
        // Index(12) gives 0 to 11, so each offset is a whole number of tiles from -6 to 5.
        const auto offset = [] { return static_cast<float>(Random::Get().Index(2 * kReach) - kReach); };
        const Vec3 place = Root().Position();
        for (int i = kFewest + Random::Get().Index(kMost - kFewest + 1); i > 0; --i) {
            const float x = offset(), z = offset();
            GameFacade::Find<BulletSpawnNetSync>()->SendBulletInfo(
                {.resName = shot_, .start = Muzzle(), .end = place + Vec3(x, 0, z), .hit = hit_});
        }
    }

    static bool IsBurst(ActorTrigger trigger) {
        return trigger == ActorTrigger::Attack || trigger == ActorTrigger::AttackAgain;
    }

    /// On every peer.
    void OnPlayed(ActorTrigger trigger) {
        const Vec3 place = Root().Position();
        if (trigger == ActorTrigger::Skill) {
            Light();
            return FxSpawner::PlaySoundAt(settings_.startSound, place);
        }
        const bool isBurst = IsBurst(trigger);
        // Other triggers end something only if a fuse is burning. Without a spark there is nothing
        // to blow up, and they pass in silence.
        if (!isBurst && !spark_) return;
        FxSpawner::PlaySoundAt(isBurst ? settings_.sound : settings_.endSound, place);
        if (isBurst) {
            FxSpawner::SpawnAtTransform(settings_.smoke, Animation().TransformOf(TowerShot::kMuzzle));
        } else {
            FxSpawner::SpawnAtPosition(settings_.explosion, Muzzle());
            Extinguish();
        }
    }
    void Light() {
        // Gives back a spark that may still burn, so that lighting twice doesn't leave the first
        // one behind.
        Extinguish();
        spark_ = FGObjectPool::Request(settings_.spark, {.position = Muzzle()});
    }
    void Extinguish() {
        if (spark_) FGObjectPool::Recycle(spark_.Get());
        // Cleared as well as recycled, because OnPlayed reads a set spark_ as a burning fuse.
        spark_ = nullptr;
    }

    Vec3 Muzzle() const { return Animation().PlaceOf(TowerShot::kMuzzle); }

    const Settings settings_;
    const Name shot_;
    HitInfo hit_;
    int burstsLeft_ = 0;
    double nextBurst_ = 0;  ///< game time
    Ref<Node> spark_;       ///< while it attacks
};
REGISTER_ABILITY(Mono_Firework_Attack);

}  // namespace fg
