#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/base/Service.h"
#include "engine/objects/Node.h"

namespace engine {

/// Object trees written as readable text in assets/templates/, read at their first use, and found by their short names
/// too (see AssetNames):
///
///     Confirm                                     the root
///         + Canvas order=51                       a component and its fields
///         Core position=(0, 40, 0)                a child; also yaw, rotation, scale, active, layer
///             OkBtn use=ui/Button Label/Text.text="OK"
///
/// `use` puts another template there. What differs follows: lines below name its nodes and components again, and
/// PATH/Component.field=value (PATH/ may be left out) sets a single field in the same line. Without a component's name
/// it is that of the first component of the node, or else below it, that has such a field: `OkBtn text="OK"`. A field
/// that refers to another node or its component is written as a path from its own node: `handle=../Door`; "." is the
/// node itself.
class Templates : public Service<Templates> {
  public:
    /// Where templates come from: the text of "NAME", or nothing when there is none.
    using Source = std::function<std::optional<std::string>(const std::string& name)>;
    explicit Templates(Source source) : sources_{std::move(source)} {}
    /// Asked before the earlier ones.
    void AddSource(Source source) { sources_.insert(sources_.begin(), std::move(source)); }

    /// The tree to copy from, or to look at without making an instance. Null, and logged, when it is missing or broken.
    const Node* Find(const std::string& name);
    bool Has(const std::string& name);

  private:
    std::optional<std::string> TextOf(const std::string& name) const;

    std::vector<Source> sources_;
    std::unordered_map<std::string, std::unique_ptr<Node>> known_;  // null for a missing or broken one
    std::vector<std::string> beingRead_;
};

/// A live copy of the template; null, and logged, when there is none.
Node* Instantiate(const std::string& templateName, Node* parent = nullptr);

}  // namespace engine
