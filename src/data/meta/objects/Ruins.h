#pragma once
#include <string>

#include "data/blackboard/PropertyKey.h"
#include "data/blackboard/ShareBB_Value.h"

namespace fg {

/// What is left of buildings.
struct Ruins {
    /// Of a ruin: the building that it was.
    static inline const PropertyKey<ShareBB_String> kRecoverTo{"RuinRecoverToMetaID"};

    static bool IsRuin(const std::string& metaID);
    /// That of this building: its own, or one of its size. Empty when there is none, as for hills and tracks.
    static std::string GetRuinedBuildMetaID(const std::string& metaID);
};

}  // namespace fg
