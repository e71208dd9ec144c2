#pragma once
#include <string>

#include "core/Common.h"
#include "proto_out_game.pb.h"

namespace fg {

/// What the player thinks of published maps and has reached there, and what they have proven on those that they made.
class MapStatisticsStore {
  public:
    /// An empty one, with the id, for a map of which nothing is known.
    static Proto_OutGame_MapStatistics_EachMap Find(const std::string& modId);
    /// In place of what was known of that map.
    static void Put(const Proto_OutGame_MapStatistics_EachMap& map);
    /// Of the endless game; only the best one is kept.
    static void MarkScore(const std::string& modId, int score);
};

}  // namespace fg
