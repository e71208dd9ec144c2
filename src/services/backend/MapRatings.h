#pragma once
#include <string>

#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace fg {

/// What the player thinks of the maps of others, once for each map.
class MapRatings {
  public:
    static bool IsLiked(const std::string& modId);
    /// How many players do, with a heart; empty when nobody knows of any.
    static std::string Text(const std::string& modId);
    /// True when the backend has counted it; else the player knows why.
    static Routine<bool> Like(std::string modId);
};

}  // namespace fg
