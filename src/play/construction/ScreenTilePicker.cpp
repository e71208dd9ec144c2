/*
 * Keeps the last two places and the turned size of the last building, and goes on from there when
 * the same metaID is asked for again.
 */
#include "play/construction/ScreenTilePicker.h"

#include "core/util/FGScreenUtil.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "input/PointerRayData.h"

namespace fg {

void ScreenTilePicker::RecordPlaced(const PlacementSpot& spot) {
    previous_ = std::exchange(current_, FGCommonUtil::CellKey(spot.position));
    lastMetaID_ = spot.metaID;
    const auto* sized = ActorConfigTable::Get().TryGet<IBuildSizeMeta>(spot.metaID);
    lastSize_ = sized ? sized->BuildSize() : IVec2(1);
    // Counts quarters: 90, 270 and -90 degrees swap the sides, 180 doesn't. Comparing with 0 also
    // covers the remainder -1 of a negative yaw.
    const bool isAcross = std::lrint(spot.yaw / 90) % 2 != 0;
    if (isAcross) std::swap(lastSize_.x, lastSize_.y);
}

Vec3 ScreenTilePicker::GetSuggestedPosition(const std::string& metaID) const {
    return FGCommonUtil::CellCentre(metaID == lastMetaID_ ? NextTile() : ScreenCentreTile());
}

IVec2 ScreenTilePicker::ScreenCentreTile() {
    constexpr float kFromBelow = 1 / 2.3f;
    return FGCommonUtil::CellKey(
        PointerRayData::ScreenToGround(Vec2(FGScreenUtil::GetScreenSize()) * Vec2(0.5f, kFromBelow)));
}

IVec2 ScreenTilePicker::NextTile() const {
    // From (3, 3) to (5, 3) the way is (1, 0), and with a size of (2, 1) the next tile is (7, 3).
    // Places that are equal or differ on both axes make no row; then it goes on along x.
    const IVec2 way = glm::sign(current_ - previous_);
    const bool isRow = (way.x == 0) != (way.y == 0);
    return current_ + lastSize_ * (isRow ? way : IVec2(1, 0));
}

}  // namespace fg
