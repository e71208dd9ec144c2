#include "engine/objects/Component.h"

#include "engine/base/Log.h"
#include "engine/objects/Node.h"
#include "engine/objects/ObjectLoop.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
    isEnabled_ = enabled;
    RefreshRunning();
}

void Component::RefreshRunning() {
    bool shouldRun = isCreated_ && isEnabled_ && !isDying_ && node_->IsActive();
    if (shouldRun == isRunning_) return;
    isRunning_ = shouldRun;
    if (shouldRun) {
        ObjectLoop::Get().Enter(*this);
        Guarded("OnEnable", [&] { OnEnable(); });
    } else {
        ObjectLoop::Get().Leave(*this);
        Guarded("OnDisable", [&] { OnDisable(); });
    }
}

void Component::RunCreate() {
    isCreated_ = true;
    SetUp([&] { Guarded("OnCreate", [&] { OnCreate(); }); });
}

void Component::RunStart() {
    isStarted_ = true;
    SetUp([&] { Guarded("OnStart", [&] { OnStart(); }); });
    if (isRunning_) ObjectLoop::Get().Enter(*this);
}

void Component::Destroy() {
    if (!isDying_) ObjectLoop::Get().dyingComponents_.push_back(this);
}

void Component::DestroyNow() {
    if (isDying_) return;
    Bury();
    std::erase(node_->components_, this);
    ObjectLoop::Get().buriedComponents_.emplace_back(this);
}

void Component::Bury() {
    if (std::exchange(isDying_, true)) return;  // its own OnDisable may have destroyed it or its node
    RefreshRunning();
    if (isCreated_) Guarded("OnDestroy", [&] { OnDestroy(); });
    Expire();
}

}  // namespace engine
