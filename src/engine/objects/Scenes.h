#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Service.h"
#include "engine/objects/Callback.h"

namespace engine {

class Node;

/// The running scene: the roots of all live nodes. A scene's first content is the template "scenes/NAME", whose
/// children become roots.
class Scenes : public Service<Scenes> {
  public:
    const std::string& ActiveName() const { return activeName_; }
    const std::vector<Node*>& Roots() const { return roots_; }
    /// "Main Camera", "HUD/Bar": begins with a root's name; inactive ones too.
    Node* Find(std::string_view path) const;

    /// At the end of this frame the old scene's objects are destroyed and the new one's stand; the last request counts.
    void Load(std::string name);
    bool IsLoadRequested() const { return !requested_.empty(); }
    /// For a root: it stays when scenes change.
    void KeepThroughLoads(Node& root);

    /// After every load, when the old objects are gone and before the new ones run their OnCreate.
    Event<const std::string&> onLoaded;

    /// For the frame loop.
    void RunRequestedLoad();

  private:
    friend class Node;

    std::string activeName_;
    std::string requested_;
    std::vector<Node*> roots_;
};

}  // namespace engine
