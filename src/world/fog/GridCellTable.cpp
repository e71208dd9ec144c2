#include "world/fog/GridCellTable.h"

namespace fg {

namespace {

/// What a viewer covers, in rows: that is what makes a thousand of them cheap. Maps, scripts and saved games may say
/// any range.
template <class Visit>
void ForEachRow(SideLayer<FowStatus>& layer, const FowViewer& disc, Visit visit) {
    const std::span<FowStatus> tiles = layer.Of(disc.side);
    if (tiles.empty()) return;
    const float range = std::min(disc.range, static_cast<float>(layer.Size().x + layer.Size().y));
    const int reach = static_cast<int>(range);
    const IVec2 first = glm::max(disc.tile - reach, IVec2(0)), last = glm::min(disc.tile + reach, layer.Size() - 1);
    for (int y = first.y; y <= last.y; ++y) {
        const auto away = static_cast<float>(y - disc.tile.y);
        const int half = static_cast<int>(std::sqrt(range * range - away * away));
        const int from = std::max(disc.tile.x - half, first.x), to = std::min(disc.tile.x + half, last.x);
        if (from <= to) visit(tiles.subspan(layer.IndexOf({from, y}), static_cast<size_t>(to - from + 1)));
    }
}

}  // namespace

void GridCellTable::Count(const std::vector<FowViewer>& viewers) {
    constexpr float kBeyondSight = 5;
    for (Side side : std::exchange(lit_, {})) light_.Clear(side);
    for (const auto& [side, tile, range] : viewers) {
        if (std::ranges::find(lit_, side) == lit_.end()) lit_.push_back(side);
        ForEachRow(light_, {side, tile, range + kBeyondSight},
                   [](std::span<FowStatus> row) { std::ranges::fill(row, FowStatus::Gray); });
    }
    for (const FowViewer& viewer : viewers)
        ForEachRow(light_, viewer, [](std::span<FowStatus> row) { std::ranges::fill(row, FowStatus::InView); });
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

void GridCellTable::Explore(Side side, IVec2 tile, float range) {
    ForEachRow(cells_, {side, tile, range}, [](std::span<FowStatus> row) {
        for (FowStatus& known : row) known = std::max(known, FowStatus::Gray);
    });
}

bool GridCellTable::IsNearLight(IVec2 tile) const {
    return std::ranges::any_of(lit_, [&](Side side) { return light_.Get(side, tile) != FowStatus::Black; });
}

}  // namespace fg
