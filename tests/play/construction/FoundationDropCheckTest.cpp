#include "play/construction/placement/FoundationDropCheck.h"

#include <gtest/gtest.h>

namespace fg {
namespace {

/// Foundations of 2 x 2 tiles: two of the player's side by side, and a foreign one to the right of the first.
struct Foundations {
    Trackable first, second, foreign, building;
    MapTileGrid grid;

    Foundations() {
        grid.FillWithLand({10, 10});
        Place(first, {2, 2});
        Place(second, {2, 4});
        Place(foreign, {4, 2});
        Stand(building, grid.TryGetTile(3, 5)->buildingOccupant);
    }
    void Place(Trackable& foundation, IVec2 corner) {
        grid.ForEachTileInRect({corner.x, corner.y, 2, 2},
                               [&](TileInfo& tile) { Stand(foundation, tile.foundationOccupant); });
    }
    /// The map knows nothing of who stands there, so anything that can be referred to will do.
    static void Stand(Trackable& who, Ref<OSOHost>& slot) {
        Ref<Trackable> reference(&who);
        auto* bytes = reinterpret_cast<std::byte*>(&slot);
        std::swap_ranges(bytes, bytes + sizeof(slot), reinterpret_cast<std::byte*>(&reference));
    }
    uint32_t Check(IVec2 size, IVec2 tile, const OSOHost* moved = nullptr) {
        auto isOwn = [&](const OSOHost& host) { return static_cast<const void*>(&host) != &foreign; };
        return FoundationDropCheck::Check(grid, size, Vec3(tile.x, 0, tile.y), 0, moved, isOwn);
    }
};

TEST(FoundationDropCheck, TowersStandOnOneFreeFoundationOfTheirOwn) {
    constexpr uint32_t kNone = BitOf(PlacementError::NeedsFoundation),
                       kForeign = kNone | BitOf(PlacementError::ForeignFoundation);
    struct Case {
        const char* what;
        IVec2 size, tile;
        uint32_t errors;
    };
    Foundations map;
    for (const Case& each : {Case{"its own", {2, 2}, {2, 2}, 0},
                             {"half on bare ground", {2, 2}, {1, 2}, kNone},
                             {"across two of its own", {2, 2}, {2, 3}, kNone},
                             {"one with a building in its last corner", {2, 2}, {2, 4}, kNone},
                             {"a foreign one", {2, 2}, {4, 2}, kForeign},
                             {"a single tile of a foreign one", {1, 1}, {4, 2}, 0}}) {
        EXPECT_EQ(map.Check(each.size, each.tile), each.errors) << each.what;
    }
    const OSOHost* building = map.grid.TryGetTile(3, 5)->buildingOccupant.Get();
    EXPECT_EQ(map.Check({2, 2}, {2, 4}, building), 0u) << "back where it stood";
}

}  // namespace
}  // namespace fg
