#include "core/Name.h"

#include <unordered_map>

#include "engine/base/StringHash.h"

namespace fg {

const Name::Entry Name::kEmpty;

Name::Name(std::string_view text) {
    static auto& known = *new std::unordered_map<std::string_view, const Entry*>;
    if (text.empty()) return;
    auto found = known.find(text);
    if (found == known.end()) {
        const auto* made = new Entry{std::string(text), StringHash(text)};
        found = known.emplace(made->text, made).first;
    }
    entry_ = found->second;
}

}  // namespace fg
