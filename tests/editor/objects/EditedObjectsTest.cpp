#include "editor/objects/EditedObjects.h"

#include <gtest/gtest.h>

#include <random>

#include "core/scene/GameFacade.h"
#include "data/meta/objects/Properties.h"
#include "editor/brushes/EditHistory.h"
#include "editor/brushes/ObjectEraser.h"
#include "editor/brushes/TerrainBrush.h"
#include "play/construction/BuildDragContext.h"
#include "proto_game_core.pb.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/ObjectsWorld.h"

namespace fg {
namespace {

class EditedObjectsTest : public testing::Test {
  protected:
    EditedObjectsTest() {
        map.net.StartHost();
        map.terrain.Show();
    }
    ~EditedObjectsTest() override { GameFacade::DisposeManagers(); }

    /// As the player places it, when it has room there.
    void Place(const PlacementSpot& spot) {
        history.Begin();
        if (PlacementCheck(spot, map.terrain.Grid()).IsPlaceable()) edited.Place({.spot = spot});
    }
    static PlacementSpot Spot(const std::string& metaID, IVec2 tile, const std::string& side = "Default_GoodGuy") {
        return {.metaID = metaID, .position = FGCommonUtil::CellCentre(tile), .influenceID = side, .isEdited = true};
    }

    /// All land and all things.
    std::string Describe() {
        std::map<uint32_t, std::string> things;
        for (const OSOHost* host : map.objects.hosts.All())
            things[host->Container().UniqueID()] = host->CreateSaveRecord().ShortDebugString();
        std::string text;
        for (const auto& [id, thing] : things) text += thing + "\n";
        map.terrain.Grid().ForEachTile([&](const TileInfo& tile) {
            text += static_cast<char>('0' + 6 * tile.bottom.logicType + tile.top.logicType);
        });
        return text;
    }
    /// Each thing has all tiles under it for itself.
    void ExpectRoomForAll() {
        std::map<const OSOHost*, int> tiles;
        map.terrain.Grid().ForEachTile([&](const TileInfo& tile) {
            const OSOHost* foundation = tile.foundationOccupant.Get();
            ++tiles[foundation ? foundation : tile.buildingOccupant.Get()];
        });
        for (const OSOHost* host : map.objects.hosts.All()) {
            const IVec2 size = host->Container().BuildSize();
            EXPECT_EQ(tiles[host], size.x * size.y) << host->CreateSaveRecord().ShortDebugString();
        }
    }

    ObjectsWorld world;
    bool isEdited = (world.flow.scene = SceneId::EGM_EDIT, true);
    ObjectsPeer map{false};
    EditHistory history;
    EditedObjects edited{map.objects, history};
};

TEST_F(EditedObjectsTest, WhatIsMovedKeepsWhatBelongsToIt) {
    Place(Spot("Tower_Archer_Lv1", {5, 5}));
    OSOHost* tower = map.objects.hosts.All().at(0);
    const std::string name = tower->Container().OSO_InstanceID();
    tower->OwnProperties().GetOrCreate<ShareBB_Int>("Key_Guests").SetValue(3);
    const std::string before = Describe();

    PlacementSpot spot = Spot("Tower_Archer_Lv3", {6, 5}, "Default_BadGuy");
    spot.moved = tower;
    Place(spot);
    const OSOHost* moved = map.objects.hosts.All().at(0);
    EXPECT_EQ(moved->Container().MetaID(), "Tower_Archer_Lv3");
    EXPECT_EQ(moved->Container().OSO_InstanceID(), name);
    EXPECT_EQ(moved->Property<int>(HashedName("Key_Guests")), 3);
    ExpectRoomForAll();
    map.objects.hosts.All().at(0)->OwnProperties().GetOrCreate<ShareBB_Int>("Key_Guests").SetValue(4);

    history.Begin();
    edited.Remove(*map.objects.hosts.All().at(0));
    EXPECT_TRUE(map.objects.hosts.All().empty());
    history.Undo();
    history.Undo();
    EXPECT_EQ(Describe(), before);
    EXPECT_EQ(map.objects.hosts.All().at(0)->Property<int>(HashedName("Key_Guests")), 4) << "given since";
}

TEST_F(EditedObjectsTest, TracksArentInTheirOwnWay) {
    Place(Spot("TrainTrack_I", {9, 9}));
    Place(Spot("TrainTrack_I", {9, 12}));
    const auto bend = [this](IVec2 tile) {
        PlacementSpot spot = Spot("TrainTrack_L", tile);
        spot.moved = map.objects.hosts.All().at(0);
        Place(spot);
        return map.terrain.Grid().TryGetTile({8, 9})->HasTrainTrack();
    };
    EXPECT_FALSE(bend({9, 11})) << "there lies another";
    EXPECT_TRUE(bend({9, 9}));
}

TEST_F(EditedObjectsTest, SoldiersStayWithinReachOfMovedBarracks) {
    map.properties.globalTable.GetOrCreate(Properties::kSetFlagRange).SetValue(8);
    Place(Spot("Barrack_Sword_Lv1", {5, 5}));
    const auto barracks = [this] { return map.objects.hosts.All().at(0); };
    const auto flag = [&] { return barracks()->Property(Properties::kSetFlagIndex).value_or(IVec3(0)); };
    edited.SetFlag(*barracks(), {8, 5});
    const std::pair<IVec2, IVec3> moves[] = {{{6, 6}, {8, 5, 1}}, {{6, 25}, {8, 24, 1}}, {{28, 25}, {0, 0, 0}}};
    for (const auto& [place, expected] : moves) {
        PlacementSpot spot = Spot("Barrack_Sword_Lv1", place);
        spot.moved = barracks();
        Place(spot);
        EXPECT_EQ(flag(), expected) << place.x;
    }
    for (int i = 0; i < 2; ++i) history.Undo();
    EXPECT_EQ(flag(), IVec3(8, 5, 1));
}

TEST_F(EditedObjectsTest, SoldiersOfASideThatNobodyPlaysAreSentOut) {
    map.properties.globalTable.GetOrCreate(Properties::kSetFlagRange).SetValue(8);
    auto& sides = GameFacade::Create<InfluenceManager>(map.net);
    sides.CreateInfluence("Default_GoodGuy")->isPlayerCanJoin = true;
    sides.CreateInfluence("Default_BadGuy");
    const auto flag = [this] {
        return map.objects.hosts.All().at(0)->Property(Properties::kSetFlagIndex).value_or(IVec3(0));
    };
    Place(Spot("Barrack_Sword_Lv1", {9, 9}));
    EXPECT_EQ(flag().z, 0) << "their player sends them";
    PlacementSpot given = Spot("Barrack_Sword_Lv1", {9, 9}, "Default_BadGuy");
    given.moved = map.objects.hosts.All().at(0);
    Place(given);
    EXPECT_EQ(flag(), IVec3(9, 14, 1));
    history.Undo();
    EXPECT_EQ(flag().z, 0);
}

TEST_F(EditedObjectsTest, HeroesDontBeginWhereTheCastleWas) {
    auto& sides = GameFacade::Create<InfluenceManager>(map.net);
    InfluenceData& side = *sides.CreateInfluence("Default_GoodGuy");
    Place(Spot("Homebase_Defence_Lv1", {5, 9}));
    side.bornTile = {5, 5};
    const std::pair<IVec2, IVec2> moves[] = {{{7, 9}, {5, 5}}, {{25, 25}, {-1, -1}}};
    for (const auto& [place, start] : moves) {
        PlacementSpot spot = Spot("Homebase_Defence_Lv1", place);
        spot.moved = map.objects.hosts.All().at(0);
        Place(spot);
        EXPECT_EQ(side.bornTile, start) << place.x;
    }
    history.Undo();
    EXPECT_EQ(side.bornTile, IVec2(5, 5));
}

TEST_F(EditedObjectsTest, AFoundationGoesWithItsTower) {
    SetCurrentMapMode(MapMode::TD);
    OSOHost* foundation = map.Spawn("TD_TowerFoundation", {9, 9});
    map.Spawn("Tower_Archer_Lv1", {9, 9});
    const std::string before = Describe();
    history.Begin();
    edited.Remove(*foundation);
    EXPECT_TRUE(map.objects.hosts.All().empty());
    history.Undo();
    EXPECT_EQ(Describe(), before);
}

TEST_F(EditedObjectsTest, WhoseSideHasGoneComesBackOnAnother) {
    auto& sides = GameFacade::Create<InfluenceManager>(map.net);
    for (const char* side : {"Default_GoodGuy", "Green"}) sides.CreateInfluence(side);
    Place(Spot("House_Lv1", {9, 9}, "Green"));
    history.Begin();
    edited.Remove(*map.objects.hosts.All().at(0));
    sides.RemoveInfluence("Green");
    history.Undo();
    ASSERT_EQ(map.objects.hosts.All().size(), 1u);
    EXPECT_EQ(map.objects.hosts.All()[0]->Container().ShiLi_String(), "Default_GoodGuy");
}

TEST_F(EditedObjectsTest, WhateverIsDoneCanBeTakenBackAndNothingStandsInAnother) {
    static const std::string kThings[] = {
        "Wall_Lv1",           "House_Lv1",    "Barrack_Sword_Lv2", "Goblin_Skinny",
        "TD_TowerFoundation", "Boss_RockMan", "Goblin_Portal",     "Env_HillTrap_Push_Lv1"};
    std::mt19937 chance(7);
    const auto below = [&](int limit) { return static_cast<int>(chance() % limit); };
    TerrainBrush land(map.terrain, history);
    ObjectEraser eraser(map.terrain.Grid(), edited);
    std::vector<std::string> former;  // before each step that can be taken back
    int undone = 0;
    for (int i = 0; i < 300; ++i) {
        const std::string before = Describe();
        const Vec3 place = FGCommonUtil::CellCentre({below(30), below(30)});
        const auto& things = map.objects.hosts.All();
        OSOHost* thing = things.empty() ? nullptr : things[below(static_cast<int>(things.size()))];
        const int action = below(8);
        if (action < 3) {
            PlacementSpot spot = Spot(kThings[below(std::size(kThings))], FGCommonUtil::CellKey(place));
            spot.yaw = static_cast<float>(90 * below(4));
            if (action == 0) spot.moved = thing;
            Place(spot);
        } else if (action == 3) {
            history.Begin();
            if (thing) edited.Turn(*thing);
        } else if (action == 4) {
            const BrushLayer layer = below(2) ? BrushLayer::OSO : BrushLayer::Unit;
            history.Begin();
            eraser.Erase({BrushSize::Middle, layer, BrushOp::Delete}, place, place + Vec3(3, 0, 0));
        } else if (action < 7) {
            land.BeginStroke();
            land.Paint({BrushSize(below(3)), BrushLayer(below(4)), BrushOp(below(2))}, place, place);
        } else if (!former.empty()) {
            history.Undo();
            EXPECT_EQ(Describe(), former.back()) << "step " << i;
            former.pop_back();
            ++undone;
            ExpectRoomForAll();
            continue;
        }
        if (Describe() != before) former.push_back(before);
        ExpectRoomForAll();
        if (HasFailure()) break;
    }
    EXPECT_GT(undone, 20);
    EXPECT_GT(former.size(), 50u);
}

}  // namespace
}  // namespace fg
