#pragma once
#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace fg {

/// Puts the maps that come with the game where those from elsewhere lie. Runs at every start, before the menu.
class BuiltInContentInstaller {
  public:
    /// A map each frame. One that can't be installed is logged, and tried again at the next start.
    static Routine<> Run();
    /// Does nothing when the map is installed in any version: players choose when to update.
    static void InstallOne(const std::string& id);
};

}  // namespace fg
