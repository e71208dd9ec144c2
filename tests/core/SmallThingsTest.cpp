#include <gtest/gtest.h>

#include <numeric>
#include <set>

#include "core/AppConstants.h"
#include "core/CoreWorld.h"
#include "core/FGCommonUtil.h"
#include "core/FGToolUtil.h"
#include "core/events/FGNotifyFlags.h"
#include "core/events/FarrowgateFacade.h"
#include "core/util/FGArgArray.h"
#include "core/util/FGBitFlags.h"
#include "core/util/FGIntGridUtil.h"
#include "core/util/FGShuffleCache.h"
#include "data/meta/MapMode.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "data/meta/tables/MetaTableReader.h"
#include "editor/brushes/FGEnumKeyHolder.h"
#include "engine/render/Stage.h"
#include "engine/ui/UiWorld.h"
#include "render/FGBlinkSequence.h"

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

TEST(FGCommonUtil, ObjectsStandOnTheirOriginCell) {
    MetaTableReader reader;
    reader.Read("Buildings kind=tower size=2\n    Tower\n", "t.txt");
    ActorConfigTable tables(std::move(reader.tables));
    SetCurrentMapMode(MapMode::Defence);
    EXPECT_EQ(FGCommonUtil::CellKeyOfObject("Tower", {5, 0, 8}, 0), IVec2(4, 7));
    LogCapture log;
    EXPECT_EQ(FGCommonUtil::CellKeyOfObject("Castle", {5, 0, 8}, 0), IVec2(5, 8));
    EXPECT_TRUE(log.Has("Error_73850:Castle"));
}

TEST(FGCommonUtil, MapsWithoutAnAuthorOrATextSaySo) {
    UiWorld ui;
    for (const char* missing : {"", "null", "Null"}) EXPECT_EQ(FGCommonUtil::NameOrAnonymous(missing), "Anonymous");
    EXPECT_EQ(FGCommonUtil::NameOrAnonymous("NULL"), "NULL");
    EXPECT_NE(FGCommonUtil::NameOrDefault(""), "");
}

TEST(FGCommonUtil, ReachIsMeasuredOnTheGround) {
    World world;
    Node& node = Node::Make("box");
    node.SetPosition({5, 0, 0});
    auto& box = node.Add<BoxCollider>();
    EXPECT_TRUE(FGCommonUtil::IsWithinColliderReach({5.2f, 50, 0}, 0, box));
    EXPECT_TRUE(FGCommonUtil::IsWithinColliderReach({2.5f, 50, 0}, 2.1f, box));
    EXPECT_FALSE(FGCommonUtil::IsWithinColliderReach({2.5f, 0, 0}, 1.9f, box));
}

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

TEST(FGArgArray, ReadsWhatScriptsGive) {
    const std::vector<TypedValue> args = {std::string("2.5"), int64_t{7}, 0.5, true, std::monostate(), std::string()};
    const std::optional<std::string> texts[] = {"2.5", "7", "0.5", "true", std::nullopt, std::nullopt, std::nullopt};
    const std::optional<float> numbers[] = {2.5f, 7.0f, 0.5f, 1.0f, 0.0f};
    for (size_t i = 0; i < std::size(texts); ++i) EXPECT_EQ(FGArgArray::TryGetString(args, i), texts[i]) << i;
    for (size_t i = 0; i < std::size(numbers); ++i) EXPECT_EQ(FGArgArray::TryGetFloat(args, i), numbers[i]) << i;
    EXPECT_THROW(FGArgArray::TryGetFloat(args, 5), std::invalid_argument);
    EXPECT_EQ(FGArgArray::TryGetFloat(args, 6), std::nullopt);
}

TEST(FGToolUtil, EscapedCharactersBecomeThemselves) {
    const std::pair<const char*, const char*> cases[] = {{"\\u0041b", "Ab"},      {"\\u4f60\\u597D!", "你好!"},
                                                         {"\\ud83d\\ude00", "😀"}, {"\\ud83d?", "\uFFFD?"},
                                                         {"\\u004", "\\u004"},    {"C:\\users", "C:\\users"}};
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
