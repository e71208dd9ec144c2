#pragma once
#include "world/influence/Side.h"
#include "world/objects/components/OSO_CP_BuildState.h"

namespace fg {

/// For components of a building that want to hear when it begins and stops to work.
class IOSOWorkStateListener {
  public:
    virtual void OnWorkStateChanged(bool isWorking) = 0;

  protected:
    ~IOSOWorkStateListener() = default;
};

enum class BuildingWorkState { NONE = 0, WORKING = 1, NOT_WORKING_DURING_BUILD = 2, NOT_WORKING_NO_POWER = 3 };

/// Whether a building is of use: it is finished, has the power that it needs, and no buff stops it. Walls always are.
class BuildingWorkState_Cp final : public OSOComponent, public IBuildStateListener {
  public:
    BuildingWorkState State() const { return state_; }
    bool IsWorking() const;
    /// Finished, but cut off or stopped.
    bool IsWithoutPower() const;
    /// By its buffs.
    void SetDisabled(bool isDisabled);

    void OnBegin(const OSOInitContext& context) override;
    void OnSceneStarted() override { Refresh(); }
    void OnEnd() override { state_ = BuildingWorkState::NONE; }
    void OnBuildStateChanged(int state) override;

  private:
    void OnEffectsCalculated(Side side);
    void Refresh();
    BuildingWorkState FindState() const;
    bool HasPower() const;
    void Tell();

    BuildingWorkState state_ = BuildingWorkState::NONE;
    const OSO_CP_BuildState* buildState_ = nullptr;
    bool isAlwaysWorking_ = false;
    bool isDisabled_ = false;
    bool isPowerKnown_ = false;  ///< the reach of its faction's buildings has been calculated since it stands here
};

}  // namespace fg
