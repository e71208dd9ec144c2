#include "core/scene/MapMode.h"

namespace fg {
namespace {
MapMode currentMapMode = MapMode::None;
}

MapMode CurrentMapMode() {
    return currentMapMode;
}

void SetCurrentMapMode(MapMode mode) {
    currentMapMode = mode;
}

}  // namespace fg
