#pragma once
#include <string>

#include "core/Common.h"

namespace fg {

/// Fills the runtime folder with the map or game that a scene begins with.
class RuntimeSaveLoader {
  public:
    /// The archive that the scene was entered with. Without one the editor goes on with its latest state of the map, a
    /// game with its own quick save, or begins anew on the editor's when there is none or that is wanted.
    static std::string CurrentSavePath();

    /// The game begins on its map and doesn't go on with a saved one. Ask before the first save.
    static bool IsNewGame();

    /// First in every scene with a map. False, and logged, when the scene can't begin: the save is missing or damaged.
    /// A damaged game is kept aside; of a damaged map the editor opens what is left, or else the latest version that is
    /// whole. A new map has no save in the editor, which begins with an empty folder. Clients get everything from their
    /// host and leave the folder alone.
    static bool PrepareRuntimeFolder();

    /// For a scene that can't go on with what it has read: keeps the save aside when it is a game, or a map
    /// from the market, which can be had again. Other maps stay.
    static void RefuseSave();
};

}  // namespace fg
