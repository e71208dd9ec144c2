#include "world/fog/GridCellTable.h"

namespace fg {

namespace {

/// Fills the rows around a tile, each as far to both sides as `halfOf(rows away)` says: that is what makes a thousand
/// viewers cheap.
template <class HalfOf>
void FillRows(std::span<FowStatus> tiles, IVec2 size, IVec2 middle, int reach, FowStatus status, HalfOf halfOf) {
    if (tiles.empty()) return;
    for (int y = std::max(middle.y - reach, 0); y <= std::min(middle.y + reach, size.y - 1); ++y) {
        const int half = halfOf(y - middle.y);
        const int from = std::max(middle.x - half, 0), to = std::min(middle.x + half, size.x - 1);
        if (from > to) continue;
        const size_t first = static_cast<size_t>(y) * size.x + from;
        std::ranges::fill(tiles.subspan(first, static_cast<size_t>(to - from + 1)), status);
    }
}

/// Maps, scripts and saved games may say any range.
float OnMap(float range, IVec2 size) {
    return std::min(range, static_cast<float>(size.x + size.y));
}

}  // namespace

void GridCellTable::Light(std::span<FowStatus> tiles, IVec2 size, IVec2 middle, float range) {
    range = OnMap(range, size);
    FillRows(tiles, size, middle, static_cast<int>(range), FowStatus::InView, [range](int away) {
        return static_cast<int>(std::sqrt(range * range - static_cast<float>(away * away)));
    });
}

void GridCellTable::Count(const std::vector<FowViewer>& viewers) {
    constexpr float kBeyondSight = 3;
    const IVec2 size = Size();
    for (Side side : std::exchange(lit_, {})) light_.Clear(side);
    for (const auto& [side, tile, range] : viewers) {
        if (std::ranges::find(lit_, side) == lit_.end()) lit_.push_back(side);
        const int reach = static_cast<int>(std::nearbyint(OnMap(range, size) + kBeyondSight));
        FillRows(light_.Of(side), size, tile, reach, FowStatus::Gray, [reach](int) { return reach; });
    }
    for (const auto& [side, tile, range] : viewers) Light(light_.Of(side), size, tile, range);
}

void GridCellTable::Update(Side side, const std::vector<Side>& seers) {
    const std::span<FowStatus> tiles = cells_.Of(side);
    for (FowStatus& tile : tiles) tile = std::min(tile, FowStatus::Gray);
    for (Side seer : seers) {
        if (!light_.Has(seer)) continue;
        const std::span<const FowStatus> light = light_.Of(seer);
        for (size_t i = 0; i < tiles.size(); ++i) tiles[i] = std::max(tiles[i], light[i]);
    }
}

void GridCellTable::Explore(Side side, IVec2 tile) {
    if (side == kNoSide || !cells_.IsInside(tile)) return;
    FowStatus& known = cells_.Of(side)[cells_.IndexOf(tile)];
    known = std::max(known, FowStatus::Gray);
}

bool GridCellTable::IsNearLight(IVec2 tile) const {
    return std::ranges::any_of(lit_, [&](Side side) { return light_.Get(side, tile) != FowStatus::Black; });
}

}  // namespace fg
