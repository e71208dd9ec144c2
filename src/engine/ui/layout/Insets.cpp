#include "engine/ui/layout/Insets.h"

#include "engine/base/Outline.h"

namespace engine {

bool ReadValue(std::string_view text, Alignment& out) {
    static const std::map<std::string_view, Vec2> kNames = {
        {"center", {0.5f, 0.5f}}, {"left", {0, 0.5f}},     {"right", {1, 0.5f}},
        {"top", {0.5f, 1}},       {"bottom", {0.5f, 0}},   {"top-left", {0, 1}},
        {"top-right", {1, 1}},    {"bottom-left", {0, 0}}, {"bottom-right", {1, 0}},
    };
    auto known = kNames.find(text);
    if (known == kNames.end()) return ReadValue(text, out.at);
    out.at = known->second;
    return true;
}

bool ReadValue(std::string_view text, Insets& out) {
    Vec2 sides;
    if (ReadValue(text, sides)) {
        out = {sides, sides};
        return true;
    }
    Vec4 edges;
    if (!ReadValue(text, edges)) return false;
    out = {{edges.x, edges.y}, {edges.z, edges.w}};
    return true;
}

}  // namespace engine
