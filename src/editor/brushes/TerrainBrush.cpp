#include "editor/brushes/TerrainBrush.h"

#include "core/FGCommonUtil.h"
#include "world/map/TerrainService.h"

namespace fg {
namespace {

constexpr size_t kMostStrokes = 50;

/// Tiles a side of what is painted at once.
int CellSize(BrushLayer layer) {
    return layer == BrushLayer::Floor || layer == BrushLayer::Hill ? MapBlockGrid::kBlock : 1;
}

int TopOf(BrushLayer layer) {
    return layer == BrushLayer::Hill ? TopLogic::kHill : layer == BrushLayer::Tree ? TopLogic::kTree : TopLogic::kRock;
}

}  // namespace

GridRect TerrainBrush::Footprint(const BrushKey& brush, Vec3 ground) {
    const int cell = CellSize(brush.layer), around = static_cast<int>(brush.size);
    const IVec2 middle = FGCommonUtil::CellKey(ground / static_cast<float>(cell));
    const IVec2 first = (middle - around) * cell;
    const int side = (2 * around + 1) * cell;
    return {first.x, first.y, side, side};
}

void TerrainBrush::BeginStroke() {
    if (!strokes_.empty() && strokes_.back().tiles.empty()) return;
    if (strokes_.size() == kMostStrokes) strokes_.erase(strokes_.begin());
    if (!strokes_.empty()) strokes_.back().isKnown = {};
    const IVec2 size = terrain_.Grid().Size();
    strokes_.emplace_back().isKnown.resize(static_cast<size_t>(size.x) * size.y);
}

void TerrainBrush::Remember(const GridRect& cell) {
    Stroke& stroke = strokes_.back();
    terrain_.Grid().ForEachTileInRect(cell.Grow(2 * MapBlockGrid::kBlock), [&](const TileInfo& tile) {
        const size_t place = static_cast<size_t>(tile.index.y) * terrain_.Grid().Size().x + tile.index.x;
        if (!stroke.isKnown[place]) stroke.tiles.push_back({tile.index, tile.bottom, tile.top});
        stroke.isKnown[place] = true;
    });
}

void TerrainBrush::Paint(const BrushKey& brush, Vec3 from, Vec3 to) {
    if (strokes_.empty()) BeginStroke();
    const int steps = std::max(1, static_cast<int>(std::ceil(glm::distance(from, to))));
    for (int i = 1; i <= steps; ++i) PaintAt(brush, glm::mix(from, to, static_cast<float>(i) / steps));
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
    if (!first) return;
    bool isBuiltOn = false, isBare = true;
    terrain_.Grid().ForEachTileInRect(cell, [&](const TileInfo& tile) {
        isBuiltOn |= tile.buildingOccupant || tile.foundationOccupant;
        isBare &= tile.top.logicType == TopLogic::kNothing;
    });
    if (isBuiltOn) return;

    const bool adds = brush.op == BrushOp::Add;
    if (brush.layer == BrushLayer::Floor) {
        if (isBare && (adds ? first->IsWater() : first->IsLand()))
            Change(cell, &TileInfo::bottom, adds ? BottomLogic::kLand : BottomLogic::kWater);
    } else if (adds ? isBare && first->IsLand() : first->top.logicType == TopOf(brush.layer)) {
        Change(cell, &TileInfo::top, adds ? TopOf(brush.layer) : TopLogic::kNothing);
    }
}

void TerrainBrush::Change(const GridRect& cell, TileLayer TileInfo::*layer, int logicType) {
    Remember(cell);
    terrain_.Grid().ForEachTileInRect(cell, [&](TileInfo& tile) {
        tile.*layer = {.logicType = logicType, .displayType = BottomDisplay::kUndecided};
    });
    isChanged_ = true;
}

void TerrainBrush::UndoStroke() {
    while (!strokes_.empty() && strokes_.back().tiles.empty()) strokes_.pop_back();
    if (strokes_.empty()) return;
    const Stroke stroke = std::move(strokes_.back());
    strokes_.pop_back();
    GridRect changed;
    for (const FormerTile& former : stroke.tiles) {
        TileInfo& tile = *terrain_.Grid().TryGetTile(former.index);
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
    BeginStroke();  // another finger may still be painting
}

}  // namespace fg
