#include <gtest/gtest.h>

#include <numeric>
#include <set>

#include "core/CoreWorld.h"
#include "core/FGBlinkSequence.h"
#include "core/FGCommonUtil.h"
#include "core/FGEnumKeyHolder.h"
#include "core/FGNotifyFlags.h"
#include "core/FGToolUtil.h"
#include "core/FarrowgateFacade.h"
#include "engine/render/Stage.h"

namespace fg {
namespace {

TEST(FGCommonUtil, CellsAreFloorsOfPlaces) {
    EXPECT_EQ(FGCommonUtil::CellKey({-0.5f, 3, 2.99f}), IVec2(-1, 2));
    EXPECT_EQ(FGCommonUtil::CellCentre({-1, 2}), Vec3(-0.5f, 0, 2.5f));
    EXPECT_EQ(FGCommonUtil::CellKeyScaled({-0.1f, 0, 5.9f}), IVec2(-1, 1));
    EXPECT_EQ(FGCommonUtil::CellCentreScaled({-1, 1}, 1), Vec3(-1.5f, 3, 4.5f));
}

TEST(FGCommonUtil, AFootprintTurnsWithItsObject) {
    struct Case {
        IVec2 size;
        float yaw;
        Vec3 offset;
    };
    const Case cases[] = {
        {{2, 3}, 0, {0.5f, 0, 0}},        {{2, 3}, 90, {0.5f, 0, 0}}, {{2, 3}, -90, {-0.5f, 0, 0}},
        {{2, 2}, 180, {-0.5f, 0, -0.5f}}, {{1, 1}, 30, {0, 0, 0}},    {{2, 3}, 450, {0.5f, 0, 0}},
    };
    for (const Case& c : cases) {
        Vec3 place(10, 1, 20);
        Vec3 cell = FGCommonUtil::FootprintOffset(c.size, place, c.yaw);
        EXPECT_LT(glm::distance(place - cell, c.offset), 1e-5f) << c.size.x << 'x' << c.size.y << " at " << c.yaw;
        EXPECT_LT(glm::distance(FGCommonUtil::FootprintCentreFromCell(c.size, cell, c.yaw), place), 1e-5f);
    }
}

TEST(FGToolUtil, TimesAreRoundedUpAndCarried) {
    const std::pair<float, const char*> cases[] = {{0, "00:00"},     {0.4f, "00:01"}, {59.5f, "01:00"},
                                                   {61.2f, "01:02"}, {600, "10:00"},  {7500, "125:00"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(FGToolUtil::FormatMinSec(seconds), text);
}

TEST(FGToolUtil, ACameraIsCapturedInItsOwnShape) {
    Stage stage;
    stage.camera.SetBackground({1, 0, 0, 1});
    std::optional<Image> image = Image::Decode(FGToolUtil::CaptureCameraJpg(stage.camera, 40), "picture");
    ASSERT_TRUE(image);
    EXPECT_EQ(image->size, IVec2(40, 20));
    EXPECT_GT(image->At(20, 10)[0], 200);
    EXPECT_EQ(stage.camera.Target(), nullptr);
}

TEST(FGToolUtil, ShuffledOrdersHaveEveryNumberAndChangeNowAndThen) {
    Random random(1);
    std::vector<int> sorted(20);
    std::iota(sorted.begin(), sorted.end(), 0);
    std::set<std::vector<int>> orders;
    for (int i = 0; i < 50; ++i) {
        std::vector<int> order = FGToolUtil::GetShuffled(20);
        orders.insert(order);
        std::sort(order.begin(), order.end());
        EXPECT_EQ(order, sorted);
    }
    EXPECT_GT(orders.size(), 2u);
    EXPECT_LT(orders.size(), 30u);
}

TEST(FGBlinkSequence, EndsAsItBegan) {
    CoreWorld world;
    FGBlinkSequence blink;
    world.Frame(0.2f);
    std::string seen;
    for (int i = 0; i < 12; ++i) {
        if (i < 2) blink.Blink();
        if (blink.Step()) seen += blink.IsOn() ? '+' : '-';
        world.Frame(0.06f);
    }
    EXPECT_EQ(seen, "+-+-");
    EXPECT_FALSE(blink.IsOn());
}

struct ChangesTest : testing::Test {
    ChangesTest() {
        for (const char* key : {"BB_1", "EGM_1"})
            FarrowgateFacade::NOTIFY().AddListener(key, &owner, [this] { ++told; });
    }
    CoreWorld world;
    Trackable owner;
    int told = 0;
};

TEST_F(ChangesTest, InterfaceFlagsAreToldOnceAFrame) {
    FGNotifyFlags flags;
    flags.isForceCanNotSave = true;
    EXPECT_TRUE(flags.IsAllClear());
    flags.isBuildBarShown = true;
    flags.isInBuildMode = true;
    EXPECT_FALSE(flags.IsAllClear());
    world.Frame();
    EXPECT_EQ(told, 1);
    flags.isInBuildMode = true;
    world.Frame();
    EXPECT_EQ(told, 1);
}

TEST_F(ChangesTest, TheBrushNeverAddsObjects) {
    FGEnumKeyHolder holder;
    holder.Set({BrushSize::Big, BrushLayer::Unit, BrushOp::Add});
    EXPECT_EQ(holder.Key(), (BrushKey{BrushSize::Big, BrushLayer::Floor, BrushOp::Add}));
    holder.Set({BrushSize::Big, BrushLayer::OSO, BrushOp::Add});
    holder.SetMode(EditorToolMode::Brush);
    EXPECT_EQ(told, 1);
    holder.Set({BrushSize::Big, BrushLayer::Unit, BrushOp::Delete});
    EXPECT_EQ(holder.Key().layer, BrushLayer::Unit);
}

}  // namespace
}  // namespace fg
