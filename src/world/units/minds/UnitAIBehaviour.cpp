/*
 * Runs a behaviour's present task and changes it, with SwitchOut of the old one before SwitchIn of
 * the next.
 */
#include "world/units/minds/UnitAIBehaviour.h"

namespace fg {

void UnitAIBehaviour::Tick() {
    if (!task_) return;
    const UnitAITask::State state = task_->Tick(*unit_);
    if (state == UnitAITask::State::Running) return;
    // Before the result is told, so that OnTaskFinished can begin another task that stays.
    SwitchToTask(nullptr);
    OnTaskFinished(state);
}

void UnitAIBehaviour::SwitchToTask(UnitAITask* task) {
    if (UnitAITask* old = std::exchange(task_, nullptr)) old->SwitchOut(*unit_);
    task_ = task;
    if (task_) task_->SwitchIn(*unit_);
}

}  // namespace fg
