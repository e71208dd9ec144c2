#pragma once
#include <functional>
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"

namespace fg {

/// Which corners of each cell of a map something covers: a path, a shade, a zone. Cells beside it get the corners that
/// they share with it, so that what is drawn from the grid has soft edges.
class FGIntGridUtil {
  public:
    // Bits of a cell; north is +z
    static constexpr int kNorthEast = 1, kNorthWest = 2, kSouthEast = 4, kSouthWest = 8, kWhole = 15;

    struct Grid {
        explicit Grid(IVec2 cells) : size(cells), masks(static_cast<size_t>(cells.x) * cells.y) {}
        int& At(IVec2 cell) { return masks[static_cast<size_t>(cell.x) * size.y + cell.y]; }

        IVec2 size;
        std::vector<int> masks;  ///< 0 where nothing is covered
    };

    static bool IsOutside(const Grid& grid, IVec2 cell);
    static void Clear(Grid& grid) { std::fill(grid.masks.begin(), grid.masks.end(), 0); }
    /// Cells for which `canBeCovered` is false, such as water, get no edges.
    static void MarkCell(Grid& grid, IVec2 cell, const std::function<bool(IVec2 cell)>& canBeCovered);
};

}  // namespace fg
