/*
 * Listens to the clip events of the Animator on its own node and recycles the object when the
 * matching one arrives; without an Animator it only logs an error.
 */
#include "core/pool/Mono_AnimationSelfKill.h"

#include "core/FGLog.h"
#include "core/pool/FGObjectPool.h"
#include "engine/base/StringHash.h"
#include "engine/model/Animator.h"
#include "engine/objects/ComponentType.h"

namespace fg {

void Mono_AnimationSelfKill::OnCreate() {
    if (auto* animator = GetNode().Get<Animator>()) {
        animator->clipEvents.Add(this, &Mono_AnimationSelfKill::OnClipEvent);
    } else {
        FGLog::LogError("{} has no Animator that could end it", GetNode().Path());
    }
}

void Mono_AnimationSelfKill::OnClipEvent(const ClipEvent& event) {
    // Events are told apart by hash, so the name is hashed too.
    constexpr int32_t kSelfKill = StringHash("SelfKill");
    if (event.id == kSelfKill) FGObjectPool::Recycle(this);
}

REGISTER_COMPONENT(Mono_AnimationSelfKill);

}  // namespace fg
