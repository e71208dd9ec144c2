#include "world/map/TileRuleGroup.h"

#include "core/util/FGRandomRotation.h"

namespace fg {
namespace {

constexpr int kShoreVarieties = 2, kWaterVarieties = 6, kTreeVarieties = 10, kRockVarieties = 4;
constexpr IVec2 kSides[] = {{-1, 0}, {0, -1}, {1, 0}, {0, 1}};
constexpr IVec2 kDiagonals[] = {{-1, 1}, {-1, -1}, {1, -1}, {1, 1}};

bool IsSameTurn(int a, int b) {
    return (a - b) % 360 == 0;
}

}  // namespace

void TileRuleGroup::RunAll() {
    blocks_.ForEachBlock([this](IVec2 block, const TileInfo& first) { DecideGround(block, first); });
    blocks_.ForEachBlock([this](IVec2 block, const TileInfo& first) { DecideHill(block, first); });
    tiles_.ForEachTile([this](TileInfo& tile) { DecideTop(tile); });
}

void TileRuleGroup::DecideGround(IVec2 block, const TileInfo& first) {
    TileLayer ground = first.bottom;
    if (first.IsWater()) {
        ground.displayType = BottomDisplay::kWater;
    } else if (first.IsLand()) {
        ground.displayType = IsAtEdge(block) ? BottomDisplay::kShore : BottomDisplay::kMeadow;
    }
    if (ground.displayType == first.bottom.displayType) return;
    if (ground.displayType == BottomDisplay::kMeadow) {
        ground.displayVariety = 0;
    } else {
        ground.displayRotation = FGRandomRotation::RandomRightAngle();
        ground.displayVariety = Random::Get().Index(first.IsWater() ? kWaterVarieties : kShoreVarieties);
    }
    blocks_.CopyBottomToBlock(block, ground);
    listener_.onGroundChanged(MapBlockGrid::TilesOf(block));
}

bool TileRuleGroup::IsAtEdge(IVec2 block) const {
    return std::any_of(std::begin(kSides), std::end(kSides), [&](IVec2 side) {
        const TileInfo* neighbour = blocks_.TryGetBlockTile(block + side);
        return neighbour ? neighbour->IsWater() : blocks_.IsBlockOutside(block + side);
    });
}

void TileRuleGroup::DecideHill(IVec2 block, const TileInfo& first) {
    if (!first.IsHill()) return;
    HillShape shape = ShapeOf(block);
    bool isTurned = !shape.isRoundabout && !IsSameTurn(first.top.displayRotation, shape.rotation);
    if (first.top.displayType == shape.type && !isTurned) return;
    if (shape.isRoundabout) shape.rotation = FGRandomRotation::RandomRightAngle();
    blocks_.CopyTopToBlock(block, {TopLogic::kHill, shape.type, 0, shape.rotation});
    listener_.onTopChanged(MapBlockGrid::TilesOf(block));
}

bool TileRuleGroup::IsHill(IVec2 block) const {
    const TileInfo* first = blocks_.TryGetBlockTile(block);
    return first && first->IsHill();
}

TileRuleGroup::HillShape TileRuleGroup::ShapeOf(IVec2 block) const {
    // By the sides on which the hill goes on: 1 at -x, 2 at -y, 4 at +x, 8 at +y.
    using namespace TopDisplay;
    static constexpr HillShape kShapes[16] = {
        {kHillAlone, 0, true}, {kHillEnd, 180},    {kHillEnd, 90},      {kHillCorner, 90},
        {kHillEnd, 0},         {kHillStraight, 0}, {kHillCorner, 0},    {kHillSide, 0},
        {kHillEnd, -90},       {kHillCorner, 180}, {kHillStraight, 90}, {kHillSide, 90},
        {kHillCorner, -90},    {kHillSide, 180},   {kHillSide, -90},    {kHillInside, 0, true}};
    int sides = 0;
    for (int i = 0; i < 4; ++i) sides |= IsHill(block + kSides[i]) << i;
    if (sides != 15) return kShapes[sides];

    static constexpr int kInnerCornerTurns[] = {-90, 180, 90, 0};
    int gap = -1, gaps = 0;
    for (int i = 0; i < 4; ++i) {
        if (!IsHill(block + kDiagonals[i])) gap = i, ++gaps;
    }
    return gaps == 1 ? HillShape{kHillInnerCorner, kInnerCornerTurns[gap]} : kShapes[15];
}

void TileRuleGroup::DecideTop(TileInfo& tile) {
    TileLayer& top = tile.top;
    TileLayer wanted = top;
    if (tile.IsTree()) {
        wanted.displayType = TopDisplay::kTree;
    } else if (tile.IsRock()) {
        wanted.displayType = TopDisplay::kRock;
    } else if (top.logicType == TopLogic::kNothing) {
        wanted = {};
    }
    if (wanted.displayType == top.displayType) return;
    if (wanted.displayType != TopDisplay::kNothing) {
        wanted.displayRotation = FGRandomRotation::RandomRightAngle();
        wanted.displayVariety = Random::Get().Index(tile.IsTree() ? kTreeVarieties : kRockVarieties);
    }
    top = wanted;
    listener_.onTopChanged({tile.index.x, tile.index.y, 1, 1});
}

}  // namespace fg
