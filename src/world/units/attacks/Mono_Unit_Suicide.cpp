/*
 * Makes the unit itself the weapon: when the clip triggers, Hit either bursts at once or starts a
 * tween that moves the root to the target and bursts at its end. Explode hits the enemies in the
 * circle and then requests death with the reason Exploded; OnDead shows the effect for that reason
 * alone. The state shared by all this is dive_, which also keeps the strike from finishing with
 * the clip.
 */
#include "engine/tween/Tween.h"
#include "render/FxSpawner.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/attacks/Mono_Unit_AttackAgent_Core.h"

namespace fg {

/// Is the bomb: bursts among its enemies, and is gone. What flies dives at its target first.
class Mono_Unit_Suicide final : public Mono_Unit_AttackAgent_Core {
  public:
    struct Settings {
        std::string explosion;  ///< what is seen of it
        float damageRange = 1.5f;
        float diveSpeed = 0;  ///< units a second; 0 bursts where it stands
        AttackShow Show() const { return {.burst = explosion, .sound = "Audio_Shot_Burst", .isLast = true}; }
    };
    static void DescribeFields(SettingsOf<Mono_Unit_Suicide>& fields) {
        fields.Add("explosion", &Settings::explosion);
        fields.Add("damageRange", &Settings::damageRange);
        fields.Add("diveSpeed", &Settings::diveSpeed);
    }
    explicit Mono_Unit_Suicide(const Settings& settings) : settings_(settings) {}

    void MasterOnly_SwitchOut() override {
        Mono_Unit_AttackAgent_Core::MasterOnly_SwitchOut();
        if (!dive_.IsRunning()) return;
        dive_.Kill();
        // Hit turned the path agents off for the dive. A unit that lives on after a broken dive
        // needs them back to walk.
        if (!Host().IsDead()) Host().GetComponent<UnitPathMove_Cp>()->EnablePathAgents();
    }
    void OnDead(DeadReason reason) override {
        // Death from another cause can come in mid-dive; the tween must not carry the body on and
        // call Explode.
        dive_.Kill();
        if (reason != DeadReason::Exploded) return;
        const Node* model = Root().Find("Model");  // of what has dived, the root is under the ground
        const Vec3 place = model ? model->Position() : Root().Position();
        FxSpawner::SpawnAtPosition(settings_.explosion, place);
        FxSpawner::PlaySoundAt("Audio_Shot_Burst", place);
    }

  protected:
    void Hit(DamageTarget& target) override {
        if (settings_.diveSpeed <= 0) return Explode();
        Host().GetComponent<UnitPathMove_Cp>()->DisablePathAgents();
        const Node* model = Root().Find("Model");
        // The root is what moves, but the model should meet the target, so its offset is taken
        // off. A model 2 above its root and a hit position at height 1 give a root goal at height
        // -1.
        const Vec3 goal = target.HitPos() - (model ? model->LocalPosition() : Vec3(0));
        // Distance over speed gives seconds: 6 units at a diveSpeed of 3 take 2. Hit has already
        // returned for speeds of 0 or less, so this doesn't divide by zero.
        dive_ = Tweens::MoveInWorld(Root(), goal, glm::distance(Root().Position(), goal) / settings_.diveSpeed);
        dive_.SetEase(Ease::InQuad).OnDone(this, &Mono_Unit_Suicide::Explode);
    }
    bool EndsWithClip() const override { return !dive_.IsRunning(); }

  private:
    void Explode() {
        TargetList near;
        TargetQuery::InCircle(
            Root().Position(), settings_.damageRange,
            {.side = Container().ShiLi_Side(), .flyers = Container().Quick_OSO_Type().isCanAttackFlyUnit}, near);
        TargetQuery::HitAll(near, CreateHitInfo());
        Host().RequestDead(DeadReason::Exploded);
    }

    Settings settings_;
    Tween dive_;
};
REGISTER_ABILITY(Mono_Unit_Suicide);

}  // namespace fg
