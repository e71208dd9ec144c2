/*
 * Finds the parts of a template by path; for a missing one it logs the path and makes an empty
 * node, so callers get a reference either way.
 */
#include "ui/widget/Widgets.h"

#include "core/FGLog.h"
#include "core/TypeName.h"
#include "ui/widget/FGButton.h"

namespace fg {

Node& NodeAt(Node& root, std::string_view path) {
    if (Node* found = root.Find(path)) return *found;
    FGLog::LogError("{} has no {}", root.Path(), path);
    // The whole path serves as the name.
    return Node::Make(std::string(path), &root);
}

void LogMissingWidget(const Node& root, std::string_view path, const std::type_info& type) {
    FGLog::LogError("{} has no {} at '{}'", root.Path(), TypeName(type), path);
}

FGButton& ButtonAt(Node& root, std::string_view path) {
    return NodeAt(root, path).GetOrAdd<FGButton>();
}

}  // namespace fg
