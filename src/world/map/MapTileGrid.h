#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "world/map/SideLayer.h"
#include "world/map/TileInfo.h"

namespace fg {

/// A rectangle of whole tiles.
struct GridRect {
    int x = 0, y = 0, width = 0, height = 0;

    static GridRect Between(IVec2 min, IVec2 max) { return {min.x, min.y, max.x - min.x + 1, max.y - min.y + 1}; }
    IVec2 Min() const { return {x, y}; }
    IVec2 Max() const { return {x + width - 1, y + height - 1}; }
    bool Contains(IVec2 tile) const { return tile.x >= x && tile.y >= y && tile.x < x + width && tile.y < y + height; }
    GridRect Grow(int tiles) const { return {x - tiles, y - tiles, width + 2 * tiles, height + 2 * tiles}; }
    bool IsEmpty() const { return width <= 0 || height <= 0; }
    /// The smallest one around both.
    GridRect Unite(const GridRect& other) const {
        if (IsEmpty()) return other;
        return other.IsEmpty() ? *this : Between(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
    }
    GridRect ClipTo(IVec2 size) const {
        IVec2 min = glm::max(Min(), IVec2(0)), max = glm::min(Max(), size - 1);
        return {min.x, min.y, std::max(max.x - min.x + 1, 0), std::max(max.y - min.y + 1, 0)};
    }
    bool operator==(const GridRect&) const = default;
};

/// All tiles of the map. Tile (x, y) covers x to x + 1 and z = y to y + 1 in the world; FGCommonUtil converts. Pointers
/// to tiles hold until the next Reset.
class MapTileGrid {
  public:
    static constexpr int kLargestSize = 512;

    IVec2 Size() const { return size_; }
    /// Forgets all tiles; there are none until Add.
    void Reset(IVec2 size);
    /// Replaces the tile; null outside the grid.
    TileInfo* Add(IVec2 tile);
    /// Land everywhere, with nothing on it.
    void FillWithLand(IVec2 size);

    bool IsOutside(IVec2 tile) const { return tile.x < 0 || tile.y < 0 || tile.x >= size_.x || tile.y >= size_.y; }
    /// Null outside the grid, and where the map's file had no tile.
    TileInfo* TryGetTile(IVec2 tile) {
        if (IsOutside(tile)) return nullptr;
        std::optional<TileInfo>& found = tiles_[static_cast<size_t>(tile.x) * size_.y + tile.y];
        return found ? &*found : nullptr;
    }
    const TileInfo* TryGetTile(IVec2 tile) const { return const_cast<MapTileGrid*>(this)->TryGetTile(tile); }
    TileInfo* TryGetTile(int x, int y) { return TryGetTile(IVec2(x, y)); }

    /// Every tile that exists, column by column.
    template <class Visit>
    void ForEachTile(Visit visit) {
        for (std::optional<TileInfo>& tile : tiles_) {
            if (tile) visit(*tile);
        }
    }
    template <class Visit>
    void ForEachTile(Visit visit) const {
        for (const std::optional<TileInfo>& tile : tiles_) {
            if (tile) visit(*tile);
        }
    }
    template <class Visit>
    void ForEachTileInRect(const GridRect& rect, Visit visit) {
        GridRect inside = rect.ClipTo(size_);
        for (int x = inside.x; x < inside.x + inside.width; ++x) {
            for (int y = inside.y; y < inside.y + inside.height; ++y) {
                if (TileInfo* tile = TryGetTile({x, y})) visit(*tile);
            }
        }
    }

    /// What the buildings of each side do to the land. The economy writes it and sets it back.
    SideLayer<TileSubRecord> subRecords;
    /// Buildings of this side can work there.
    bool HasEnergy(Side side, IVec2 tile) const {
        return subRecords.Get(side, tile).coverLevel == TileSubRecord::kPowered;
    }

  private:
    IVec2 size_{0};
    std::vector<std::optional<TileInfo>> tiles_;
};

/// The same tiles in blocks of 3 x 3, in which ground and hills are painted. Block (x, y) begins at tile (3x, 3y),
/// which speaks for all nine. What is left of a map beyond the last whole block belongs to none.
class MapBlockGrid {
  public:
    static constexpr int kBlock = 3;

    explicit MapBlockGrid(MapTileGrid& tiles) : tiles_(tiles) {}

    IVec2 Size() const { return tiles_.Size() / kBlock; }
    static IVec2 BlockOf(IVec2 tile) {
        return {std::floor(static_cast<float>(tile.x) / kBlock), std::floor(static_cast<float>(tile.y) / kBlock)};
    }
    bool IsBlockOutside(IVec2 block) const { return tiles_.IsOutside(block * kBlock); }
    /// Its first tile; null outside the grid.
    TileInfo* TryGetBlockTile(IVec2 block) const { return tiles_.TryGetTile(block * kBlock); }
    static GridRect TilesOf(IVec2 block) { return {block.x * kBlock, block.y * kBlock, kBlock, kBlock}; }

    /// Every whole block with its first tile, column by column.
    template <class Visit>
    void ForEachBlock(Visit visit) const {
        IVec2 size = Size();
        for (int x = 0; x < size.x; ++x) {
            for (int y = 0; y < size.y; ++y) {
                if (TileInfo* tile = TryGetBlockTile({x, y})) visit(IVec2(x, y), *tile);
            }
        }
    }
    /// Every block that begins in the rectangle, which lies on whole blocks.
    template <class Visit>
    void ForEachBlockInRect(const GridRect& rect, Visit visit) const {
        for (int x = 0; x < rect.width; x += kBlock) {
            for (int y = 0; y < rect.height; y += kBlock) {
                IVec2 first = rect.Min() + IVec2(x, y);
                if (TileInfo* tile = tiles_.TryGetTile(first)) visit(first / kBlock, *tile);
            }
        }
    }
    template <class Visit>
    void ForEachTileInBlock(IVec2 block, Visit visit) const {
        tiles_.ForEachTileInRect(TilesOf(block), visit);
    }
    void CopyBottomToBlock(IVec2 block, TileLayer bottom) const {
        ForEachTileInBlock(block, [&](TileInfo& tile) { tile.bottom = bottom; });
    }
    void CopyTopToBlock(IVec2 block, TileLayer top) const {
        ForEachTileInBlock(block, [&](TileInfo& tile) { tile.top = top; });
    }

  private:
    MapTileGrid& tiles_;
};

}  // namespace fg
