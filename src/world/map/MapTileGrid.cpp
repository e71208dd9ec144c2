#include "world/map/MapTileGrid.h"

namespace fg {

void MapTileGrid::Reset(IVec2 size) {
    size_ = glm::clamp(size, IVec2(0), IVec2(kLargestSize));
    tiles_.clear();
    tiles_.resize(static_cast<size_t>(size_.x) * size_.y);
    subRecords = SideLayer<TileSubRecord>(size_);
}

TileInfo* MapTileGrid::Add(IVec2 tile) {
    if (IsOutside(tile)) return nullptr;
    return &tiles_[static_cast<size_t>(tile.x) * size_.y + tile.y].emplace(tile);
}

void MapTileGrid::FillWithLand(IVec2 size) {
    Reset(size);
    for (int x = 0; x < size_.x; ++x) {
        for (int y = 0; y < size_.y; ++y) Add({x, y})->bottom.logicType = BottomLogic::kLand;
    }
}

}  // namespace fg
