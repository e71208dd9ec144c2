#pragma once
#include <string>

#include "core/scene/MapMode.h"
#include "engine/graphics/Image.h"
#include "world/map/MapTileGrid.h"

namespace fg {

/// A map's picture: its land from above, and symbols for what is defended there and where goblins come from.
class MapPainting {
  public:
    MapPainting(const MapTileGrid& grid, MapMode mode);

    /// Home bases and portals get a symbol in the colour of their side, anything else gets none.
    void Mark(const std::string& metaID, Vec2 place, const Color& side);
    const Image& Picture() const { return picture_; }

  private:
    void Paint(char32_t symbol, Vec2 middle, float size);

    float pixelsPerTile_;
    Image picture_;
};

}  // namespace fg
