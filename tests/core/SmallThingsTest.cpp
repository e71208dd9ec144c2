#include <gtest/gtest.h>

#include <numeric>
#include <set>

#include "core/AppConstants.h"
#include "core/CoreWorld.h"
#include "core/FGToolUtil.h"
#include "core/events/FGNotifyFlags.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/util/FGBitFlags.h"
#include "core/util/FGIntGridUtil.h"
#include "core/util/FGShuffleCache.h"
#include "engine/render/Stage.h"
#include "engine/ui/UiWorld.h"

namespace fg {
namespace {

TEST(FGIntGridUtil, CellsBesideACoveredOneGetTheCornersTheyShareWithIt) {
    FGIntGridUtil::Grid grid({3, 3});
    const auto canBeCovered = [](IVec2 cell) { return cell != IVec2(0, 0); };
    FGIntGridUtil::MarkCell(grid, {1, 1}, canBeCovered);
    EXPECT_EQ(grid.masks, (std::vector{0, 1 | 4, 4, 1 | 2, 15, 4 | 8, 2, 2 | 8, 8}));
    FGIntGridUtil::MarkCell(grid, {2, 2}, canBeCovered);
    FGIntGridUtil::MarkCell(grid, {3, 1}, canBeCovered);
    EXPECT_EQ(grid.masks, (std::vector{0, 1 | 4, 4, 1 | 2, 15, 1 | 4 | 8, 2, 1 | 2 | 8, 15}));
}

TEST(FGBitFlags, ABitsNumberWrapsAround) {
    uint32_t flags = 0;
    FGBitFlags::SetBit(flags, 33);
    FGBitFlags::SetBit(flags, 31);
    EXPECT_EQ(flags, 0x80000002u);
    FGBitFlags::ClearBit(flags, 1);
    EXPECT_FALSE(FGBitFlags::HasBit(flags, 1));
    int32_t stored = 0;
    FGBitFlags::SetBit(stored, 31);
    EXPECT_TRUE(FGBitFlags::HasBit(static_cast<uint32_t>(stored), 31));
}

TEST(FGToolUtil, EscapedCharactersBecomeThemselves) {
    const std::pair<const char*, const char*> cases[] = {{"\\u0041b", "Ab"},       {"\\u4f60\\u597D!", "你好!"},
                                                         {"\\ud83d\\ude00", "😀"}, {"\\ud83d?", "\uFFFD?"},
                                                         {"\\u004", "\\u004"},     {"C:\\users", "C:\\users"}};
    for (const auto& [text, plain] : cases) EXPECT_EQ(FGToolUtil::UnescapeUnicode(text), plain);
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

TEST(FGShuffleCache, OrdersHaveEveryNumberAndChangeNowAndThen) {
    Random random(1);
    std::vector<int> sorted(20);
    std::iota(sorted.begin(), sorted.end(), 0);
    std::set<std::vector<int>> orders;
    for (int i = 0; i < 50; ++i) {
        std::vector<int> order = FGShuffleCache::GetShuffled(20);
        orders.insert(order);
        std::sort(order.begin(), order.end());
        EXPECT_EQ(order, sorted);
    }
    EXPECT_GT(orders.size(), 2u);
    EXPECT_LT(orders.size(), 30u);
}

TEST(AppConstants, QueriesSeeTheLayersOfTheirKind) {
    const uint32_t objects = Layers::Mask({"OnSceneObject"});
    EXPECT_EQ(AppConstants::GetLayerMask(LayerKind::OSO), objects);
    EXPECT_EQ(AppConstants::GetLayerMask(LayerKind::OSO_Fight), Layers::Mask({"OnSceneObject", "FightLayer"}));
    EXPECT_EQ(AppConstants::GetLayerMask(LayerKind::OSO_Fight_ThrowItem),
              Layers::Mask({"OnSceneObject", "FightLayer", "ThrowItem"}));
    LogCapture log;
    EXPECT_EQ(AppConstants::GetLayerMask(static_cast<LayerKind>(7)), objects);
    EXPECT_TRUE(log.Has("Error_81257: 7"));
}

TEST(FGNotifyFlags, ChangesAreToldOnceAFrame) {
    CoreWorld world;
    Trackable owner;
    int told = 0;
    FarrowgateFacade::NOTIFY().AddListener(Notices::kUiModeChanged, &owner, [&told] { ++told; });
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

}  // namespace
}  // namespace fg
