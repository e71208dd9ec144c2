#pragma once
#include <cstdint>

namespace fg {

/// A faction inside a running scene: its place in InfluenceManager::All(), the same on all peers until the editor
/// removes one. Saves, scripts and messages name factions by their ids or the hashes of these instead.
using Side = uint8_t;
constexpr Side kNoSide = 0xff;

}  // namespace fg
