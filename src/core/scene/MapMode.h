#pragma once
#include "core/Common.h"

namespace fg {

/// How a map is played; prices, ranges and lives differ by it.
enum class MapMode { None, Defence, TD, Attack };

/// Of the scene that runs. Scenes set it before anything of theirs is created.
MapMode CurrentMapMode();
void SetCurrentMapMode(MapMode mode);

}  // namespace fg
