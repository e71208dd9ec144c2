#pragma once
#include "core/Kinds.h"
#include "world/units/minds/UnitAITask.h"

namespace fg {

/// One thing that a unit's mind can be at: chasing, marching, guarding. A mind is a list of them, the most important
/// first, see Minds.cpp; OSO_CP_UnitAI lets the first run that can. Each is one .cpp here:
///
///     /// Runs home when it is dark.
///     class GoesToBed final : public UnitAIBehaviour {
///         bool CanStart() override { return IsNight(); }
///         void SwitchIn() override { SwitchToTask(walk_); }
///         UnitAITask_MoveToAimPos walk_{{.target = TargetSlot::GuardPoint}};
///     };
///     REGISTER_KIND(UnitAIBehaviour, GoesToBed, "GoesToBed");
class UnitAIBehaviour : public Trackable {
  public:
    void Init(Unit_AI_ShareData& unit) {
        unit_ = &unit;
        Begin();
    }

    /// A unit that has no skill, or can't fight, is spared what needs it.
    virtual bool IsPossible() const { return true; }
    /// Looks around while it doesn't run and nothing more important does.
    virtual void PreTick() {}
    virtual bool CanStart() = 0;
    /// Begins with a task.
    virtual void SwitchIn() = 0;
    virtual void Tick();
    /// Over, also because the unit has died, or something more important came.
    virtual void SwitchOut() { SwitchToTask(nullptr); }

    bool IsIdle() const { return !task_; }
    bool IsCanAbort() const { return !task_ || task_->IsCanAbort(); }

  protected:
    /// Once, when the unit is complete.
    virtual void Begin() {}
    /// The present task has ended, with a result. Without another one the behaviour is over.
    virtual void OnTaskFinished(UnitAITask::State) {}

    void SwitchToTask(UnitAITask& task) { SwitchToTask(&task); }
    /// It is over.
    void Finish() { SwitchToTask(nullptr); }
    Unit_AI_ShareData& Unit() const { return *unit_; }

  private:
    void SwitchToTask(UnitAITask* task);

    Unit_AI_ShareData* unit_ = nullptr;
    UnitAITask* task_ = nullptr;
};

}  // namespace fg
