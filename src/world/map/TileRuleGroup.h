#pragma once
#include <functional>

#include "world/map/MapTileGrid.h"

namespace fg {

/// Decides what every tile looks like from what it and its neighbours are. Brushes and files set logic types, and the
/// display types of what they changed to undecided; the rules do the rest and leave alone what is right already.
class TileRuleGroup {
  public:
    /// Told of every rectangle of tiles that gets another look.
    struct Listener {
        std::function<void(const GridRect& tiles)> onGroundChanged;
        std::function<void(const GridRect& tiles)> onTopChanged;
    };

    TileRuleGroup(MapTileGrid& tiles, Listener listener)
        : tiles_(tiles), blocks_(tiles), listener_(std::move(listener)) {}

    void RunAll();

  private:
    struct HillShape {
        int type;
        int rotation;
        bool isRoundabout = false;  ///< right whatever way it is turned
    };

    void DecideGround(IVec2 block, const TileInfo& first);
    void DecideHill(IVec2 block, const TileInfo& first);
    void DecideTop(TileInfo& tile);
    bool IsAtEdge(IVec2 block) const;
    bool IsHill(IVec2 block) const;
    HillShape ShapeOf(IVec2 block) const;

    MapTileGrid& tiles_;
    MapBlockGrid blocks_;
    Listener listener_;
};

}  // namespace fg
