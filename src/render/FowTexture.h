#pragma once
#include <memory>
#include <span>
#include <vector>

#include "core/Common.h"
#include "engine/graphics/Image.h"

namespace engine {
class Texture;
}

namespace fg {

/// What somebody knows of a tile: nothing, how it looked, or what happens there now.
enum class FowStatus : uint8_t { Black, Gray, InView };

/// The picture by which the renderer's pass "Fow Blit" lays clouds over the map: one pixel a tile, in which red has
/// been seen and green is seen now.
class FowTexture {
  public:
    /// Switches the pass on; the next scene begins without it.
    explicit FowTexture(IVec2 mapSize);

    /// What is true now, row by row. After the first time it appears little by little.
    void Show(std::span<const FowStatus> tiles);
    /// Every frame.
    void Tick();

  private:
    void EaseRow(int y, int step);

    const IVec2 size_;
    const std::shared_ptr<Texture> picture_;
    Image row_;
    std::vector<FowStatus> tiles_;
    std::vector<bool> isMoving_;  ///< by rows
    bool isComplete_ = false;     ///< it has been shown once
};

}  // namespace fg
