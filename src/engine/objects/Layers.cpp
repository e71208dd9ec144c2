#include "engine/objects/Layers.h"

#include "engine/base/Log.h"

namespace engine {

int Layers::Index(std::string_view name) {
    static std::vector<std::string> names{"Default"};
    auto found = std::find(names.begin(), names.end(), name);
    if (found != names.end()) return static_cast<int>(found - names.begin());
    if (names.size() == 32) {
        Log::Error("no layer is left for '{}'", name);
        return 0;
    }
    names.emplace_back(name);
    return static_cast<int>(names.size()) - 1;
}

uint32_t Layers::Mask(std::initializer_list<std::string_view> names) {
    uint32_t mask = 0;
    for (std::string_view name : names) mask |= 1u << Index(name);
    return mask;
}

}  // namespace engine
