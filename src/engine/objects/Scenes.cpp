#include "engine/objects/Scenes.h"

#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Templates.h"

namespace engine {

Node* Scenes::Find(std::string_view path) const {
    size_t end = std::min(path.find('/'), path.size());
    std::string_view name = path.substr(0, end);
    path.remove_prefix(std::min(end + 1, path.size()));
    for (Node* root : roots_) {
        if (root->Name() != name) continue;
        if (Node* found = root->Find(path)) return found;
    }
    return nullptr;
}

void Scenes::Load(std::string name) {
    requested_ = std::move(name);
}

void Scenes::KeepThroughLoads(Node& root) {
    if (root.Parent()) {
        Log::Error("{} is no root and goes with its scene", root.Path());
        return;
    }
    root.survivesSceneLoads_ = true;
}

void Scenes::RunRequestedLoad() {
    if (requested_.empty()) return;
    std::string name = std::exchange(requested_, {});
    const Node* content = Templates::Get().Find("scenes/" + name);

    for (size_t i = 0; i < roots_.size();) {
        // A root's OnDestroy may add or remove others, so look again from the start.
        if (roots_[i]->survivesSceneLoads_) {
            ++i;
        } else {
            roots_[i]->DestroyNow();
            i = 0;
        }
    }
    ObjectLoop::Get().RunDestruction();

    activeName_ = name;
    Clock::Get().MarkSceneLoaded();
    onLoaded(activeName_);
    if (!content) return;
    for (const Node* child : content->Children()) Node::Copy(*child);
}

}  // namespace engine
