/*
 * Notes the mover's speed once per update until the list is full; without a NavMover the list
 * stays empty.
 */
#include "workshop/Mono_NavCp_DebugInfo.h"

#include "engine/nav/NavMover.h"
#include "engine/objects/ComponentType.h"

namespace fg {

void Mono_NavCp_DebugInfo::OnCreate() {
    mover_ = GetNode().Get<NavMover>();
}

void Mono_NavCp_DebugInfo::OnUpdate() {
    constexpr size_t kFrames = 1000;
    if (mover_ && nowSpeed_.size() < kFrames) nowSpeed_.push_back(mover_->Speed());
}

}  // namespace fg
