#include "engine/objects/ObjectLoop.h"

#include "engine/base/Log.h"
#include "engine/objects/Scenes.h"

namespace engine {
namespace {

constexpr size_t kAhead = 8;  ///< components lie all over the memory; fetched so many calls before their turn

}  // namespace

void HookList::Add(Component& component) {
    uint32_t& slot = component.slots_[hook_];
    if (slot != Component::kNoSlot) return;
    slot = static_cast<uint32_t>(items_.size());
    items_.push_back(&component);
}

void HookList::Remove(Component& component) {
    uint32_t& slot = component.slots_[hook_];
    if (slot == Component::kNoSlot) return;
    items_[slot] = nullptr;
    slot = Component::kNoSlot;
    hasGaps_ = true;
}

template <class Call>
void HookList::Run(Call call) {
    if (isRunning_) return;
    isRunning_ = true;
    size_t count = items_.size();
    for (size_t i = 0; i < count;) {
        // One catch for the whole loop; after a throw it goes on behind the culprit.
        Guarded("component", [&] {
            while (i < count) {
                Component* component = items_[i++];
                if (i + kAhead < count) __builtin_prefetch(items_[i + kAhead]);
                if (component) call(*component);
            }
        });
    }
    isRunning_ = false;
    if (hasGaps_) Sweep();
}

template <class Call>
void HookList::RunOnce(Call call) {
    size_t count = items_.size();
    for (size_t i = 0; i < count; ++i) {
        Component* component = items_[i];
        if (!component) continue;
        Remove(*component);
        Guarded("component", [&] { call(*component); });
    }
    if (hasGaps_) Sweep();
}

void HookList::Sweep() {
    hasGaps_ = false;
    std::erase(items_, nullptr);
    for (size_t i = 0; i < items_.size(); ++i) items_[i]->slots_[hook_] = static_cast<uint32_t>(i);
}

void ObjectLoop::Enter(Component& component) {
    const ComponentType& type = component.Type();
    if (type.Has(ComponentType::kStart) && !component.isStarted_) starts_.Add(component);
    // Before its OnStart a component gets no update; RunStarts lets it in.
    if (type.Has(ComponentType::kStart) && !component.isStarted_) return;
    if (type.Has(ComponentType::kFixedUpdate)) fixedUpdates_.Add(component);
    if (type.Has(ComponentType::kUpdate)) updates_.Add(component);
    if (type.Has(ComponentType::kLateUpdate)) lateUpdates_.Add(component);
}

void ObjectLoop::Leave(Component& component) {
    fixedUpdates_.Remove(component);
    updates_.Remove(component);
    lateUpdates_.Remove(component);
    starts_.Remove(component);
}

void ObjectLoop::RunFixedUpdates() {
    fixedUpdates_.Run([](Component& component) { component.OnFixedUpdate(); });
}

void ObjectLoop::RunStarts() {
    starts_.RunOnce([](Component& component) { component.RunStart(); });
}

void ObjectLoop::RunUpdates() {
    updates_.Run([](Component& component) { component.OnUpdate(); });
}

void ObjectLoop::RunLateUpdates() {
    lateUpdates_.Run([](Component& component) { component.OnLateUpdate(); });
}

void ObjectLoop::RunDestruction() {
    // What is destroyed by the hooks of this run waits for the next one, but for what lies in the same tree.
    for (Ref<Component>& component : std::exchange(dyingComponents_, {})) {
        if (component) component->DestroyNow();
    }
    for (Ref<Node>& node : std::exchange(dyingNodes_, {})) {
        if (node) node->DestroyNow();
    }
    // Destructors may bury more.
    std::exchange(buriedComponents_, {}).clear();
    std::exchange(buriedNodes_, {}).clear();
}

void ObjectLoop::Quit() {
    if (isQuitting_) return;
    isQuitting_ = true;
    std::vector<Component*> all;
    for (Node* root : Scenes::Get().Roots()) root->Collect(all);
    for (Component* component : all) {
        if (component->isCreated_) Guarded("OnQuit", [&] { component->OnQuit(); });
    }
    while (!Scenes::Get().Roots().empty()) Scenes::Get().Roots().back()->DestroyNow();
    RunDestruction();
}

}  // namespace engine
