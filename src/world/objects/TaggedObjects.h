#pragma once
#include <set>
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace fg {

class OSOHost;

/// What scripts call by a tag: one that its creator gave it, or one of those that it has from the map.
struct TaggedObjects {
    static bool Has(const OSOHost& host, const std::string& tag);
    static std::vector<Ref<OSOHost>> Find(const std::string& tag);
    /// All that anything has; none without a map.
    static std::set<std::string> Tags();
};

}  // namespace fg
