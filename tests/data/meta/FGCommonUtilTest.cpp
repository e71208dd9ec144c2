#include "data/meta/FGCommonUtil.h"

#include <gtest/gtest.h>

#include "core/scene/MapMode.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "data/meta/tables/MetaTableReader.h"
#include "engine/ui/UiWorld.h"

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

}  // namespace
}  // namespace fg
