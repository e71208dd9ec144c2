#pragma once
#include "world/combat/DamageTarget.h"
#include "world/objects/Ability.h"

namespace engine {
struct ClipEvent;
}

namespace fg {

class ActorAnimation;
class OSO_CP_AttackProperty;

/// How a unit strikes: each kind is an ability of templates and stands in one .cpp here. Whoever has none of his own
/// uses his hands (Mono_Unit_AttackAgent_Close). Its mind begins each strike and waits for the end; the clip says when
/// it lands. All peers hear it.
class Mono_Unit_AttackAgent_Core : public Ability {
  public:
    /// False for a unit that only stands before whomever it has reached.
    virtual bool Strikes() const { return true; }
    /// When the attack clip has just begun.
    virtual void MasterOnly_SwitchIn(DamageTarget& target);
    bool MasterOnly_IsFinish() const { return isFinished_; }
    /// Also one that isn't finished; then it no longer lands.
    virtual void MasterOnly_SwitchOut() { isFinished_ = true; }

    void OnBegin(const OSOInitContext& context) override;
    void OnEnd() override;

  protected:
    /// The clip says that it lands now. The target can be attacked.
    virtual void Hit(DamageTarget& target) = 0;
    /// On every peer, at the same moment.
    virtual void ShowHit() {}
    /// False while the strike goes on after the clip.
    virtual bool EndsWithClip() const { return true; }
    void Finish() { isFinished_ = true; }

    /// A hero who has stepped back since the strike began. Nobody else gets away.
    bool HasDodged(const DamageTarget& target) const;
    HitInfo CreateHitInfo() const;
    ActorAnimation& Animation() const { return *animation_; }

  private:
    void OnTrigger();
    void OnClipEnd();
    void OnClipEvent(const ClipEvent& event);

    ActorAnimation* animation_ = nullptr;
    OSO_CP_AttackProperty* property_ = nullptr;
    Ref<DamageTarget> target_;
    std::string sound_;
    bool isFinished_ = true;
};

}  // namespace fg
