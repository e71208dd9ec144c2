#pragma once
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"

namespace fg {

class OSOHost;

/// Where the soldiers of a building can be sent.
struct FlagRange {
    struct Tile {
        IVec2 index;
        bool isFree;  ///< for a flag
    };

    /// How far, in tiles; 0 for a building without soldiers.
    static int Of(const OSOHost& building);
    /// All within reach.
    static std::vector<Tile> Tiles(const OSOHost& building);
    /// The key of the text that says why they can't guard this tile of the map; null when they can. `tiles` are those
    /// within reach.
    static const char* Refusal(const std::vector<Tile>& tiles, IVec2 index);
    /// Where the first flag is proposed: a little before the building, whatever stands there.
    static IVec2 First(const OSOHost& building);
    /// The nearest one that they can guard; `index` itself when there is none.
    static IVec2 Nearest(const std::vector<Tile>& tiles, IVec2 index);
};

}  // namespace fg
