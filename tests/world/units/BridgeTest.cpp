#include "world/terrain/BridgeWays.h"

#include "world/units/UnitsWorld.h"

namespace fg {
namespace {

using BridgeTest = UnitsWorld;

TEST_F(BridgeTest, LeadsOverTheWaterForAsLongAsItStands) {
    Fill({0, 14}, {29, 16}, BottomLogic::kWater);
    BuildWays();
    const BridgeWays ways(game.terrain.Grid());
    const auto isCrossable = [] {
        return Navigation::Get().FindPath({15.5f, 0, 5}, {15.5f, 0, 25}, PathfindingSetup::kGround).IsComplete();
    };
    EXPECT_FALSE(isCrossable());
    OSOHost* bridge = game.Spawn("Bridge_Wood", {15, 15});
    ASSERT_TRUE(bridge);
    Pass(0.2f);
    EXPECT_TRUE(isCrossable());
    const OSOHost& knight = Send("Infentry_Lv1", {15.5f, 5}, kHumans, MindType::Guarding, {15.5f, 25});
    EXPECT_GT(PassUntil(20, [&] { return DistanceTo(knight, {15.5f, 25}) < 3; }), 0);
    game.objects.facade.Remove(*bridge);
    Pass(0.2f);
    EXPECT_FALSE(isCrossable());
}

}  // namespace
}  // namespace fg
