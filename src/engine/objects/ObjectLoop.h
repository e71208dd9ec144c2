#pragma once
#include <memory>
#include <vector>

#include "engine/base/Service.h"
#include "engine/objects/ComponentType.h"

namespace engine {

/// The running components that override one hook, in the order in which they were enabled.
class HookList {
  public:
    explicit HookList(ComponentType::Hook hook) : hook_(hook) {}

    void Add(Component& component);
    void Remove(Component& component);
    /// Calls the hook of those that were in the list when the run began and still are.
    template <class Call>
    void Run(Call call);
    /// The same, once for each: the list is empty afterwards, but for what came during the run.
    template <class Call>
    void RunOnce(Call call);

  private:
    void Sweep();

    ComponentType::Hook hook_;
    std::vector<Component*> items_;  // null where somebody has left
    bool hasGaps_ = false;
    bool isRunning_ = false;
};

/// Calls the life-cycle hooks of all components at their places in the frame and carries out destruction.
class ObjectLoop : public Service<ObjectLoop> {
  public:
    void RunFixedUpdates();
    void RunStarts();
    void RunUpdates();
    void RunLateUpdates();
    void RunDestruction();

    /// OnQuit of every component first, then everything is destroyed.
    void Quit();
    bool IsQuitting() const { return isQuitting_; }

  private:
    friend class Node;
    friend class Component;

    void Enter(Component& component);
    void Leave(Component& component);

    HookList fixedUpdates_{ComponentType::kFixedUpdate};
    HookList updates_{ComponentType::kUpdate};
    HookList lateUpdates_{ComponentType::kLateUpdate};
    HookList starts_{ComponentType::kStart};

    std::vector<Ref<Node>> dyingNodes_;
    std::vector<Ref<Component>> dyingComponents_;
    std::vector<std::unique_ptr<Node>> buriedNodes_;  // their memory goes at the end of the frame
    std::vector<std::unique_ptr<Component>> buriedComponents_;
    std::vector<Component*> affected_;  // a stack for Node::RefreshActivity
    bool isQuitting_ = false;
};

}  // namespace engine
