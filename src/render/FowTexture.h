#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"

namespace engine {
class Node;
}

namespace fg {

/// The picture by which the renderer's pass "Fow Blit" hides the map: all that stands on a layer of its own, seen from
/// above. Red has been explored, green is seen now. Materials with blend=max let the strongest of them count.
class FowTexture {
  public:
    static constexpr const char* kLayer = "FG_FOW";

    /// Drawn anew each frame as long as `parent` stands. The player's camera no longer shows the layer itself.
    static void Start(Node& parent, IVec2 mapSize);
};

}  // namespace fg
