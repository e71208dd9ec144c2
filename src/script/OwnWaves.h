#pragma once
#include <string>

namespace fg {

/// The game's own waves rest while blocks of the map send some, and then are as the player had them before; in the copy
/// of a level, those of the level.
struct OwnWaves {
    /// The blocks' script has changed. Both texts are Lua; "" is none.
    static void Settle(const std::string& before, const std::string& now);
};

}  // namespace fg
