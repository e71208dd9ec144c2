#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/Callback.h"

namespace fg {

struct MapProjectRecord;

/// The game that runs, kept for a player who leaves without saving it. What they have saved stays as it was, and so
/// does another game that they have left, until one of its kind has come as far.
struct LeftGame {
    /// Not as a guest, nor when a map is only tried out, nor while a script forbids it.
    static bool CanSave();
    /// It can be saved, and isn't as good as new, or over.
    static bool IsWorthKeeping();
    /// False when it isn't worth it, or that failed, which the player is told.
    static bool Keep();
    /// Keeps it, if it is worth that, and leads back to where it was begun. Where keeping fails the player may still
    /// stay.
    static void Leave();
    /// The same for a player who goes on with the archive `next`, whose place it doesn't take.
    static void LeaveFor(const std::string& next, Callback<> leave);
    /// For a game that is won: deletes those that were left before they had come as far.
    static void DeletePassed();

    /// Calls `begin` for a new game on a map; asks first when a game waits there that this one would replace.
    static void BeginAnew(const MapProjectRecord& map, bool isAlone, const Callback<>& begin);
    /// The same for the endless game on the map that is played.
    static void BeginEndless(const Callback<>& begin);
};

}  // namespace fg
