#pragma once
#include <optional>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/graphics/Image.h"

namespace engine {
class Camera;
}

namespace fg {

struct MapProjectRecord;

/// A map as a whole, seen from where players look at it in a game, with its MapMarks.
class MapPhotograph {
  public:
    /// Of how it was last saved in the editor, whatever scene is shown now. Takes a moment; nothing when the map can't
    /// be read or the machine can't draw.
    static std::optional<Image> Take(const MapProjectRecord& map);
    /// Gives the map such a picture, unless it has one or one of its maker's choice. False when it has none after that
    /// either.
    static bool Ensure(const MapProjectRecord& map);
    /// Moves a camera to where all of a map is seen.
    static void LookAtAll(Camera& camera, IVec2 mapSize);

    /// Also tells pictures from those of older versions, which Ensure replaces: another look needs another size.
    static constexpr IVec2 kPixels{512, 384};
};

}  // namespace fg
