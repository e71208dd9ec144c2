#pragma once
#include <string>

#include "core/Common.h"

namespace fg {

/// As it is stored.
enum class MapRating { None, Liked, Disliked };

/// What the player thinks of the maps of others, once for each map.
class MapRatings {
  public:
    static MapRating Of(const std::string& modId);
    /// Stands here at once; the backend is told in the background.
    static void Rate(const std::string& modId, MapRating rating);
    /// How many players like it, with a heart; empty when nobody knows of any.
    static std::string Text(const std::string& modId);
};

}  // namespace fg
