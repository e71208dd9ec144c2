#pragma once
#include <algorithm>
#include <span>
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "world/influence/Side.h"

namespace fg {

/// What each side has or knows of the land: for each one dense array over all tiles, made when it is first written to.
///
///     SideLayer<uint8_t> light(grid.Size());
///     light.Of(side)[light.IndexOf(tile)] = 1;
///     if (light.Get(side, tile)) ...
template <class T>
class SideLayer {
  public:
    explicit SideLayer(IVec2 size = IVec2(0)) : size_(size) {}

    IVec2 Size() const { return size_; }
    /// An empty T beyond the land, and for a side that has nothing.
    const T& Get(Side side, IVec2 tile) const {
        static const T kNothing{};
        return Has(side) && IsInside(tile) ? sides_[side][IndexOf(tile)] : kNothing;
    }

    /// All tiles of a side, row by row; none for kNoSide.
    std::span<T> Of(Side side) {
        if (side == kNoSide) return {};
        if (side >= sides_.size()) sides_.resize(side + 1u);
        sides_[side].resize(static_cast<size_t>(size_.x) * size_.y);
        return sides_[side];
    }
    size_t IndexOf(IVec2 tile) const { return static_cast<size_t>(tile.y) * size_.x + tile.x; }
    bool IsInside(IVec2 tile) const { return tile.x >= 0 && tile.y >= 0 && tile.x < size_.x && tile.y < size_.y; }

    bool Has(Side side) const { return side < sides_.size() && !sides_[side].empty(); }
    /// The side has nothing any more.
    void Clear(Side side) {
        if (Has(side)) std::ranges::fill(sides_[side], T());
    }

  private:
    IVec2 size_;
    std::vector<std::vector<T>> sides_;
};

}  // namespace fg
