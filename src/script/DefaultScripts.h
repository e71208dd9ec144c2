#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "core/Common.h"

namespace fg {

/// The scripts that come with the game, in assets/scripts/. The game's own maps have theirs by their names, others that
/// of their mode; objects have one when there is one for their MetaID or for all levels of their kind.
struct DefaultScripts {
    /// Empty when there is none.
    static std::string NameForMap(bool isEndless);
    static std::string NameForObject(const std::string& metaID, bool isEndless);
    static std::optional<std::string> Read(std::string_view name);
};

}  // namespace fg
