#include "play/construction/FlagRange.h"

#include "data/meta/objects/Properties.h"
#include "world/time/GameClock.h"
#include "world/units/UnitsWorld.h"

namespace fg {
namespace {

/// Barracks on one side of a wall that ends far away.
struct FlagRangeTest : UnitsWorld {
    static constexpr int kWall = 15, kWallEnd = 26, kGap = 8;

    GameClock& clock = Node::Make("Clock").Add<GameClock>();
    OSOHost& barracks = *game.Spawn("Barrack_Sword_Lv1", {8, 8});

    FlagRangeTest() { clock.OnStartServer(); }

    void BuildWall() {
        for (int x = 0; x < kWallEnd; ++x) {
            if (x != kGap) game.Spawn("Wall_Lv1", {x, kWall});
        }
        BuildWays();
        Pass(0.2f);
    }
    void SetFlag(IVec2 tile) {
        barracks.OwnProperties().GetOrCreate(Properties::kSetFlagIndex).SetValue({tile.x, tile.y, 1});
    }
    template <class Condition>
    bool ComesTrue(Condition isTrue) {
        return PassUntil(40, [&] {
            clock.Set(clock.Seconds() + 0.1);
            return isTrue();
        });
    }
    std::vector<OSOHost*> Soldiers() {
        std::vector<OSOHost*> soldiers;
        std::ranges::copy_if(game.objects.hosts.All(), std::back_inserter(soldiers), [](const OSOHost* host) {
            return !host->IsDead() && host->Container().MetaID() == "Infentry_Lv1";
        });
        return soldiers;
    }
};

TEST_F(FlagRangeTest, IsAllOpenLandWithinReach) {
    BuildWall();
    game.Spawn("Trap_Spike_Lv1", {8, 13});
    const std::vector<FlagRange::Tile> tiles = FlagRange::Tiles(barracks);
    EXPECT_STREQ(FlagRange::Refusal(tiles, {8, 13}), nullptr) << "traps don't hurt soldiers";
    EXPECT_STREQ(FlagRange::Refusal(tiles, {8, 20}), nullptr) << "beyond the wall, too";
    EXPECT_STREQ(FlagRange::Refusal(tiles, {5, kWall}), "Deed/NoPlaceForFlag");
    EXPECT_STREQ(FlagRange::Refusal(tiles, {28, 8}), "Deed/FlagTooFar");
    EXPECT_EQ(FlagRange::Nearest(tiles, {8, 13}), IVec2(8, 13));
    const IVec2 beside = FlagRange::Nearest(tiles, {5, kWall});
    EXPECT_STREQ(FlagRange::Refusal(tiles, beside), nullptr);
    EXPECT_EQ(beside.x, 5);
}

TEST_F(FlagRangeTest, SoldiersStayOnTheirSideOfAWall) {
    BuildWall();
    SetFlag({8, 14});
    ASSERT_TRUE(ComesTrue([&] { return Soldiers().size() == 3; }));
    for (int i = 0; i < 20; ++i) {
        SetFlag({8 + i % 2, 14});
        for (const OSOHost* soldier : Soldiers())
            EXPECT_LT(MindOf(*soldier).GetTarget(TargetSlot::GuardPoint).GetPosition().z, kWall);
    }
}

}  // namespace
}  // namespace fg
