/*
 * Deals damage in pulses for as long as the attack lasts, each along a strip that starts at the
 * tower and leads through the current target out to full range. The pulses follow the clock, while
 * flames and sound follow the played trigger. The two meet in OnAttackBegin, which makes the first
 * pulse due at once and plays Attack.
 */
#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "engine/render/ParticleEmitter.h"
#include "render/FxSpawner.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/objects/OSOHost.h"
#include "world/towers/TowerAttackCycle_Cp.h"
#include "world/units/ActorAnimation.h"

namespace fg {

/// Burns for its attack time: a jet over its whole range hits everybody in it again and again.
class Mono_FireTower_Attack final : public TowerAttackCycle_Cp {
  public:
    struct Settings {
        float attackWidth = 1;  ///< tiles
        std::string sound;
        std::string jet;  ///< below its root: the node whose emitters burn meanwhile
        AttackShow Show() const { return {.jet = jet, .sound = sound}; }
    };
    static void DescribeFields(SettingsOf<Mono_FireTower_Attack>& fields) {
        fields.Add("attackWidth", &Settings::attackWidth);
        fields.Add("sound", &Settings::sound);
        fields.Add("jet", &Settings::jet);
    }
    explicit Mono_FireTower_Attack(const Settings& settings) : settings_(settings) {}

    void OnBegin(const OSOInitContext& context) override {
        TowerAttackCycle_Cp::OnBegin(context);
        // Has to be filled before the first OnPlayed, which walks this list. Without such a node
        // it stays empty, and only the sound is left.
        if (const Node* jet = Root().Find(settings_.jet)) jet->Collect(emitters_);
        Animation().played.Add(this, &Mono_FireTower_Attack::OnPlayed);
        // Brings the emitters in line with an attack that was already playing before the handler
        // was added.
        OnPlayed(Animation().Playing());
    }

  protected:
    void OnAttackBegin() override {
        nextHitAt_ = AttackBegunAt();
        Animation().Play(ActorTrigger::Attack);
    }

    void OnAttack() override {
        constexpr float kHitInterval = 0.5f;
        const double now = Clock::Get().Now(), end = AttackBegunAt() + AttackProperty().AttackDuration();
        // Makes up for slow frames: every pulse that has come due is dealt, and the end itself is
        // excluded. A duration of 2 gives pulses at 0, 0.5, 1 and 1.5, four in all, however the
        // frames fall.
        for (; nextHitAt_ <= now && nextHitAt_ < end; nextHitAt_ += kHitInterval) Burn();
        if (now >= end) FinishAttack();
    }

  private:
    void Burn() {
        constexpr float kSearchInterval = 0.1f;
        const DamageTarget* target = TargetSearch().GetTargetElseSearch(kSearchInterval);
        if (!target) return;
        const Vec3 from = Root().Position();
        // Height is left out, so the strip runs level even when the target stands higher or lower.
        const Vec3 way(target->Position().x - from.x, 0, target->Position().z - from.z);
        const float length = glm::length(way);
        // A target straight above or below gives no direction, and the division by length would be
        // one by zero.
        if (length <= 0) return;
        TargetList burnt;
        TargetQuery::OnWay(from, from + way / length * AttackProperty().AttackRange(), settings_.attackWidth,
                           TargetSearch().Filter(), burnt);
        TargetQuery::HitAll(burnt, AttackProperty().CreateHitInfo());
    }

    /// On every peer.
    void OnPlayed(ActorTrigger trigger) {
        const bool burns = trigger == ActorTrigger::Attack || trigger == ActorTrigger::AttackAgain;
        if (burns) FxSpawner::PlaySoundAt(settings_.sound, Root().Position());
        for (ParticleEmitter* emitter : emitters_) {
            if (burns) {
                emitter->Play();
            } else {
                emitter->Stop();
            }
        }
    }

    const Settings settings_;
    std::vector<ParticleEmitter*> emitters_;
    double nextHitAt_ = 0;  ///< game time
};
REGISTER_ABILITY(Mono_FireTower_Attack);

}  // namespace fg
