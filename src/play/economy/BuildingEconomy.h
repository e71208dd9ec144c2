#pragma once
#include "data/schema/ResourceAmounts.h"

namespace fg {

class OSOHost;

/// What a building does for its side, by its record or by what its map says of it. Ranges are the sides of squares
/// around it, in tiles; 0 for none.
struct BuildingEconomy {
    explicit BuildingEconomy(const OSOHost& building);

    int energyRange;
    int woodCollectRange;
    int stoneCollectRange;
    int storageBuffRange;
    int bankBuffRange;
    float storageBuffRate;  ///< of wood and stone that are gathered within its range
    float bankBuffRate;     ///< of gold that is earned there

    ResourceAmounts maintain;  ///< each day; below 0 it costs. Power and population stay as they are while it stands.
    ResourceAmounts most;      ///< that it holds
    ResourceAmounts extra;     ///< that each further one of its kind costs more
};

}  // namespace fg
