#pragma once
#include "world/towers/TowerAttackCycle_Cp.h"

namespace engine {
struct ClipEvent;
}

namespace fg {

/// An attack that is paced by its clip: the blow falls at each "Attack_Trigger", and "Attack_Finish" ends it. The clip
/// plays faster where somebody drives the tower on.
class Mono_Tower_Attack_Logic_UserAnimator : public TowerAttackCycle_Cp {
  public:
    /// The name of what is heard at each blow.
    explicit Mono_Tower_Attack_Logic_UserAnimator(std::string sound) : sound_(std::move(sound)) {}

    void OnBegin(const OSOInitContext& context) override;

  protected:
    virtual void MasterOnly_OnAttackTrigger() = 0;
    /// On every peer.
    virtual void AllClient_OnAttackTrigger() {}

    void OnAttackBegin() override;

  private:
    void OnClipEvent(const ClipEvent& event);
    void OnClipEnd();

    std::string sound_;
    bool hasStruck_ = false;
};

}  // namespace fg
