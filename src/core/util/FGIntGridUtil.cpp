#include "core/util/FGIntGridUtil.h"

namespace fg {
namespace {

/// The corners of a cell that lies `way` from another one, and that touch it.
int SharedCorners(IVec2 way) {
    constexpr std::pair<IVec2, int> kCorners[] = {{{1, 1}, FGIntGridUtil::kNorthEast},
                                                  {{-1, 1}, FGIntGridUtil::kNorthWest},
                                                  {{1, -1}, FGIntGridUtil::kSouthEast},
                                                  {{-1, -1}, FGIntGridUtil::kSouthWest}};
    int shared = 0;
    for (const auto& [side, bit] : kCorners) {
        if (side.x != way.x && side.y != way.y) shared |= bit;
    }
    return shared;
}

}  // namespace

bool FGIntGridUtil::IsOutside(const Grid& grid, IVec2 cell) {
    return cell.x < 0 || cell.y < 0 || cell.x >= grid.size.x || cell.y >= grid.size.y;
}

void FGIntGridUtil::MarkCell(Grid& grid, IVec2 cell, const std::function<bool(IVec2 cell)>& canBeCovered) {
    if (IsOutside(grid, cell)) return;
    for (int x = -1; x <= 1; ++x) {
        for (int y = -1; y <= 1; ++y) {
            IVec2 way(x, y);
            IVec2 neighbour = cell + way;
            if (way == IVec2(0) || IsOutside(grid, neighbour) || !canBeCovered(neighbour)) continue;
            grid.At(neighbour) |= SharedCorners(way);
        }
    }
    grid.At(cell) = kWhole;
}

}  // namespace fg
