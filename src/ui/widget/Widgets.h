#pragma once
#include <string_view>

#include "core/Common.h"
#include "engine/objects/ComponentType.h"

namespace fg {

class FGButton;

/// The node at a path that a template must have. When it hasn't, that is logged, and an empty one keeps the caller
/// going.
Node& NodeAt(Node& root, std::string_view path);

void LogMissingWidget(const Node& root, std::string_view path, const std::type_info& type);

/// What stands at a path of a template: `Widget<Text>(root, "Core/MsgTF").SetText(message)`. Missing ones as above.
template <class T>
T& Widget(Node& root, std::string_view path) {
    Node& node = NodeAt(root, path);
    if (T* found = node.Get<T>()) return *found;
    LogMissingWidget(root, path, typeid(T));
    return node.Add<T>();
}

/// The template needs nothing more there than `use=ui/Button` or one of its relatives.
FGButton& ButtonAt(Node& root, std::string_view path);

}  // namespace fg
