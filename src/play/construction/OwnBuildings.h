#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace fg {

class OSOHost;
struct PlayerVo;

/// The buildings that a player's wishes are about.
struct OwnBuildings {
    /// Null unless it stands and belongs to the player's side.
    static OSOHost* Find(const PlayerVo& who, uint32_t uniqueID);
    /// The others of its kind and side, the nearest first.
    static std::vector<uint32_t> AllLike(const OSOHost& building);
};

}  // namespace fg
