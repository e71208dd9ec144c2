/*
 * Remembers whether the pool made this component and whether it has gone back already, so that the
 * clean-up runs once per return.
 */
#include "core/pool/FG_Recyclable_Mono.h"

#include "core/FGLog.h"

namespace fg {

void FG_Recyclable_Mono::CallToRecycleSelf() {
    FGObjectPool::Recycle(this);
}

void FG_Recyclable_Mono::OnStart() {
    if (isCreatedByPool_) return;
    FGLog::LogError(GetNode().Name() + " is made to be pooled, but didn't come from the pool");
    if (GetNode().Parent()) FGLog::LogError("it stands below " + GetNode().Parent()->Name());
}

void FG_Recyclable_Mono::On_RootGo_FirstInitialize() {
    isCreatedByPool_ = true;
}

void FG_Recyclable_Mono::On_RootGo_RequestFromPool() {
    isRecycled_ = false;
}

void FG_Recyclable_Mono::On_RootGo_RecycleToPool(Node& root) {
    // What came before in the same return may have sent it home already.
    if (isRecycled_ || !GetNode().IsUnder(root)) return;
    // A guest has a pool carrier of its own, or was never initialized by the pool. Parts copied
    // along with the root are neither, and only clean up.
    bool isGuest = &GetNode() != &root && (FGObjectPool::IsFromPool(GetNode()) || !isCreatedByPool_);
    if (isGuest) {
        CallToRecycleSelf();
    } else {
        isRecycled_ = true;
        OnRecycledToPool();
    }
}

}  // namespace fg
