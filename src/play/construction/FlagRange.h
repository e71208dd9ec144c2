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
        const char* refusal;  ///< the key of the text that says why they can't guard it; null when they can
    };

    /// How far, in tiles; 0 for a building without soldiers.
    static int Of(const OSOHost& building);
    /// All within reach.
    static std::vector<Tile> Tiles(const OSOHost& building);
    /// The same for any tile of the map; `tiles` are those within reach.
    static const char* Refusal(const std::vector<Tile>& tiles, IVec2 index);
    /// The nearest one that they can guard; `index` itself when there is none.
    static IVec2 Nearest(const std::vector<Tile>& tiles, IVec2 index);
    /// Where the first flag is proposed: a little before the building, or the nearest place to that.
    static IVec2 First(const std::vector<Tile>& tiles, const OSOHost& building);
};

}  // namespace fg
