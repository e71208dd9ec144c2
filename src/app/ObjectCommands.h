#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/drive/Drive.h"

namespace fg {

class OSOServices;

/// Lets Drive `create`, `build`, `send` and `remove` things on the map, and change the game around them.
void AddObjectCommands();

// For all commands about a map
/// Throws DriveError where there is none.
OSOServices& DrivenObjects();
/// By its x and z, which begin at this word.
IVec2 TileNamed(const Drive::Words& words, size_t index);

}  // namespace fg
