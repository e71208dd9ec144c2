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
        bool isAllowed;  ///< soldiers can stand there
    };

    /// How far, in tiles; 0 for a building without soldiers.
    static int Of(const OSOHost& building);
    /// All within reach.
    static std::vector<Tile> Tiles(const OSOHost& building);
    static bool Allows(const OSOHost& building, IVec2 tile);
};

}  // namespace fg
