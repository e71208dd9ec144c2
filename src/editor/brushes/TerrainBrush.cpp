/*
 * Paints and erases terrain in cells under the brush and records the former tiles for undo. Paint
 * walks the way, PaintAt splits each footprint into cells, PaintCell decides whether a cell may
 * change, and Change has Remember store the old tiles before it writes the new ones. BeginStroke
 * must come before the first Paint of a stroke, so that its changes get a step of their own.
 * TakeBack is the undo action that Remember registers.
 */
#include "editor/brushes/TerrainBrush.h"

#include "data/meta/FGCommonUtil.h"
#include "editor/brushes/EditHistory.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// Tiles a side of what is painted at once.
int CellSize(BrushLayer layer) {
    return layer == BrushLayer::Floor || layer == BrushLayer::Hill ? MapBlockGrid::kBlock : 1;
}

// Only for Hill, Tree and Rock: any other layer would come out as rock, so PaintCell deals with
// Floor first.
int TopOf(BrushLayer layer) {
    return layer == BrushLayer::Hill ? TopLogic::kHill : layer == BrushLayer::Tree ? TopLogic::kTree : TopLogic::kRock;
}

}  // namespace

GridRect TerrainBrush::Footprint(const BrushKey& brush, Vec3 ground) {
    const int cell = CellSize(brush.layer), around = static_cast<int>(brush.size);
    // A Middle floor brush has cells of 3 tiles and one cell around the middle one. If that is
    // cell (2, 1), the footprint starts at tile (3, 0) and is 9 tiles a side.
    const IVec2 middle = FGCommonUtil::CellKey(ground / static_cast<float>(cell));
    const IVec2 first = (middle - around) * cell;
    const int side = (2 * around + 1) * cell;
    return {first.x, first.y, side, side};
}

void TerrainBrush::BeginStroke() {
    history_.Begin();
    stroke_ = nullptr;
}

void TerrainBrush::Remember(const GridRect& cell) {
    const IVec2 size = terrain_.Grid().Size();
    if (!stroke_) {
        stroke_ = std::make_shared<Stroke>();
        isKnown_.assign(static_cast<size_t>(size.x) * size.y, false);
        // The action shares the stroke, so tiles stored after this line are undone too, and one
        // action serves the whole stroke.
        history_.Add([this, stroke = stroke_] { TakeBack(*stroke); });
    }
    terrain_.Grid().ForEachTileInRect(cell.Grow(2 * MapBlockGrid::kBlock), [&](const TileInfo& tile) {
        const size_t place = static_cast<size_t>(tile.index.y) * size.x + tile.index.x;
        // Only the first sight of a tile is stored; on a second pass it may already be painted.
        if (!isKnown_[place]) stroke_->push_back({tile.index, tile.bottom, tile.top});
        isKnown_[place] = true;
    });
}

void TerrainBrush::Paint(const BrushKey& brush, Vec3 from, Vec3 to) {
    ForEachStep(from, to, [&](Vec3 ground) { PaintAt(brush, ground); });
    // Applied once for the whole way rather than for each cell, and not at all if no cell changed.
    if (std::exchange(isChanged_, false)) terrain_.ApplyEdits();
}

void TerrainBrush::PaintAt(const BrushKey& brush, Vec3 ground) {
    const GridRect tiles = Footprint(brush, ground);
    const int cell = CellSize(brush.layer);
    for (int x = tiles.x; x < tiles.x + tiles.width; x += cell) {
        for (int y = tiles.y; y < tiles.y + tiles.height; y += cell) PaintCell(brush, {x, y, cell, cell});
    }
}

void TerrainBrush::PaintCell(const BrushKey& brush, const GridRect& cell) {
    const TileInfo* first = terrain_.Grid().TryGetTile(cell.Min());
    // A cell whose first tile lies off the map is left alone.
    if (!first) return;
    bool isBuiltOn = false, isBare = true;
    terrain_.Grid().ForEachTileInRect(cell, [&](const TileInfo& tile) {
        isBuiltOn |= tile.buildingOccupant || tile.foundationOccupant || tile.waterOccupant;
        isBare &= tile.top.logicType == TopLogic::kNothing;
    });
    if (isBuiltOn) return;

    const bool adds = brush.op == BrushOp::Add;
    if (brush.layer == BrushLayer::Floor) {
        // The whole cell must be bare, but its first tile alone tells water from land.
        if (isBare && (adds ? first->IsWater() : first->IsLand()))
            Change(cell, &TileInfo::bottom, adds ? BottomLogic::kLand : BottomLogic::kWater);
    } else if (adds ? isBare && first->IsLand() : first->top.logicType == TopOf(brush.layer)) {
        // Deleting takes away only the brush's own kind: a tree brush leaves rocks.
        Change(cell, &TileInfo::top, adds ? TopOf(brush.layer) : TopLogic::kNothing);
    }
}

void TerrainBrush::Change(const GridRect& cell, TileLayer TileInfo::* layer, int logicType) {
    // Must come before the write, or the new state would be stored as the old one.
    Remember(cell);
    terrain_.Grid().ForEachTileInRect(cell, [&](TileInfo& tile) {
        tile.*layer = {.logicType = logicType, .displayType = BottomDisplay::kUndecided};
    });
    isChanged_ = true;
}

void TerrainBrush::TakeBack(const Stroke& stroke) {
    GridRect changed;
    for (const FormerTile& former : stroke) {
        TileInfo& tile = *terrain_.Grid().TryGetTile(former.index);
        // Tiles that were remembered but are no different now stay out of the area marked dirty.
        if (tile.bottom == former.bottom && tile.top == former.top) continue;
        if (tile.buildingOccupant || tile.foundationOccupant) continue;
        tile.bottom = former.bottom;
        tile.top = former.top;
        changed = changed.Unite({former.index.x, former.index.y, 1, 1});
    }
    // They look right already, so nobody else would notice.
    terrain_.Chunks().MarkGroundDirty(changed);
    terrain_.Chunks().MarkTopDirty(changed);
    terrain_.ApplyEdits();
    stroke_ = nullptr;  // another finger may still be painting
}

}  // namespace fg
