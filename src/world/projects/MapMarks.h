#pragma once
#include <string>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/graphics/Image.h"

namespace engine {
class Camera;
}

namespace fg {

/// Marks in a map's picture what is defended there and where goblins come from, which would be too small to be seen:
/// home bases and portals get a symbol in the colour of their side, anything else gets none.
class MapMarks {
  public:
    /// The camera still stands where it took the picture.
    MapMarks(Image& picture, const Camera& camera) : picture_(picture), camera_(camera) {}

    void Add(const std::string& metaID, Vec3 place, const Color& side);

  private:
    void Paint(char32_t symbol, Vec2 middle, float size);

    Image& picture_;
    const Camera& camera_;
};

}  // namespace fg
