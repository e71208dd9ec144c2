#pragma once
#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace fg {

/// Puts the maps that come with the game where those from elsewhere lie. Runs at every start, before the menu.
class BuiltInContentInstaller {
  public:
    /// One new map each frame. False when some can't be installed; that is tried again at the next start.
    static Routine<bool> Run();
    /// False, and nothing changes, when the map is installed: a level in this version or a later one, others in any,
    /// since players choose when to update those. One that was damaged is installed anew.
    static bool InstallOne(const std::string& id);
};

}  // namespace fg
