#pragma once
#include <string>
#include <vector>

#include "data/schema/PlayerVo.h"

namespace fg {

/// What a player can build now.
struct BuildOffer {
    /// Buildings that the level of the player's home base allows, on defence maps.
    static std::vector<std::string> Buildings(const PlayerVo& who);
    /// Those that a home base is the first to allow when it reaches this level.
    static std::vector<std::string> NewBuildings(int homebaseLevel);
    /// Those that the player took into the game, and on tower-defence maps with channels the traps for these.
    static std::vector<std::string> Towers(const PlayerVo& who);
    static bool Has(const PlayerVo& who, const std::string& metaID);
    /// From the player's storage.
    static int Stored(const PlayerVo& who, const std::string& metaID);
};

}  // namespace fg
