#pragma once
#include <string>

namespace fg {

/// The game that runs, kept for a player who leaves without saving it. What they have saved stays as it was.
struct LeftGame {
    /// Not as a guest, nor when a map is only tried out, nor while a script forbids it.
    static bool CanSave();
    /// It can be saved, and isn't as good as new, or over.
    static bool IsWorthKeeping();
    /// False when it isn't worth it, or that failed, which the player is told. Nor does it take the place of the
    /// archive with which they go on.
    static bool Keep(const std::string& next = {});
    /// Keeps it, if it is worth that, and leads back to where it was begun. Where keeping fails the player may still
    /// stay.
    static void Leave();
};

}  // namespace fg
