#pragma once
#include "services/maps/MapProjectRecord.h"

namespace fg {

/// The waves and talks of the game's levels, which it finds by their ids: a copy has another one.
struct LevelScript {
    /// Makes it one of the copy's own scripts, so that it plays as its original and its maker can change that. Maps
    /// that are no levels have theirs already. False when it can't be saved.
    static bool GiveTo(const MapProjectRecord& copy, const MapProjectRecord& original);
    /// This is one, and nobody has changed it.
    static bool IsAsGiven(const std::string& text);
};

}  // namespace fg
