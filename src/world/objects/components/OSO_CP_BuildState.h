#pragma once
#include "data/blackboard/ShareBB_Value.h"
#include "world/objects/OSOComponent.h"
#include "world/objects/OSOTopProgressBar.h"

namespace fg {

/// For components of a building that want to hear how it is getting on; not while the building is beginning.
class IBuildStateListener {
  public:
    /// The value of OSO_CP_BuildState.
    virtual void OnBuildStateChanged(int state) = 0;

  protected:
    ~IBuildStateListener() = default;
};

/// A building that was placed in a game takes its time until it is of use. Then Notices::kBuilt tells its OSOHost*.
class OSO_CP_BuildState final : public OSOComponent {
  public:
    static constexpr int kBuilt = -10;
    static constexpr int kWhole = 10'000;  ///< until then the state counts from 0 up

    bool IsUnderConstruction() const { return State() != kBuilt; }
    float GetProgress01() const;
    /// On this device: its bar, while whoever plays here sees it.
    void ShowProgress();

    void OnBegin(const OSOInitContext& context) override;
    void OnSceneStarted() override;
    void OnDead(DeadReason) override;
    void OnEnd() override;
    float TickInterval() const override;
    void OnTick() override;

  private:
    int State() const;
    void OnChanged();

    Ref<ShareBB_Int> state_;
    double begunAt_ = 0;  ///< game time
    int begunWith_ = 0;
    int seconds_ = 1;  ///< for all of it
    Ref<OSOTopProgressBar> bar_;
};

}  // namespace fg
