#pragma once
#include <memory>

#include "play/deeds/NetMsg_OperateBar_CustomBtn_ClickBtn.h"
#include "script/runtime/HostLuaContainer.h"
#include "world/combat/DamageTarget.h"
#include "world/objects/Ability.h"
#include "world/objects/IOSOLevelUpHandover.h"
#include "world/objects/components/OSO_CP_BuildState.h"
#include "world/units/DarkAgentSystem.h"
#include "world/units/trains/ITrainStop.h"

namespace fg {

/// Runs the scripts of a scene object, from the moment on that the game runs and it is built. On the host of the game.
class OsoLuaComponent final : public Ability,
                              public IBuildStateListener,
                              public IOnBeatenListener,
                              public IOSOLevelUpHandover,
                              public ICustomBtnOwner,
                              public ITrainStop,
                              public IKeepsAwake {
  public:
    /// Null while it has none.
    HostLuaContainer* Scripts() const { return scripts_.get(); }

    bool IsReady(const std::string& function) const override;
    bool KeepsAwake() const override { return scripts_ != nullptr; }
    void OnClick(const std::string& function) override;
    void OnSceneStarted() override { TryCreateContainer(); }
    void OnBuildStateChanged(int state) override;
    float TickInterval() const override { return scripts_ ? 0 : kNever; }
    void OnTick() override { scripts_->Tick(); }
    void OnBeaten(const HitInfo&) override;
    void OnTrainEnter(const Mono_OSO_Container_Core& train) override;
    void OnDead(DeadReason reason) override;
    void OnLevelUpHandover(const std::string& successorID) override;
    void OnEnd() override;

  private:
    void TryCreateContainer();
    bool HasAnyScript() const;

    std::unique_ptr<HostLuaContainer> scripts_;
};

}  // namespace fg
