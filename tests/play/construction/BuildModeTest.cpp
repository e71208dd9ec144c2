#include "engine/input/Actions.h"
#include "engine/render/Camera.h"
#include "play/construction/BuildModeController.h"
#include "play/construction/GatheredLand.h"
#include "play/construction/TrackPlacer.h"
#include "render/SceneLayerRoots.h"
#include "ui/scene/SceneFlowState.h"
#include "world/objects/PlayedScene.h"
#include "world/tracks/OSO_CP_Track.h"

namespace fg {
namespace {

/// Writes down how each plan begins and ends for it.
struct Witness final : PlacementHint {
    void OnBuildModeEnter(Node&) override { heard += "<"; }
    void OnBuildModeExit() override { heard += ">"; }
    void OnPreviewBegin(BuildDragContext&) override { heard += "("; }
    void OnPreviewEnd() override { heard += ")"; }

    static inline std::string heard;
};
REGISTER_KIND(PlacementHint, Witness, "Witness");

struct FreeOrders final : IBuildOrders {
    explicit FreeOrders(int number) : left(number) {}
    bool CanHave(const BuildPlan&, int count) const override { return left >= count; }
    void Place(const BuildPlan&) override { --left; }
    int left;
};

struct BuildMode : PlayedScene {
    BuildMode() {
        GameFacade::Create<SceneLayerRoots>();
        Witness::heard.clear();
    }

    void Tread(IVec2 tile) {
        TileLayer& ground = terrain.Grid().TryGetTile(tile)->bottom;
        ground.displayType = BottomDisplay::kMeadow;
        ground.displayVariety = kTroddenMeadow;
    }

    Actions actions;
};

TEST_F(BuildMode, EachPlanEndsOnceHoweverItEnds) {
    struct {
        const char* how;
        const char* heard;
        std::function<void(BuildModeController&)> end;
    } cases[] = {
        {"cancelled", "<()>", [](auto& building) { building.FinishPlacement(false); }},
        {"left", "<()>", [](auto& building) { building.ExitBuildMode(); }},
        {"another kind", "<()()>", [](auto& building) { building.SwitchMeta("House_Lv1"); }},
        {"another plan", "<()()>", [](auto& building) { building.BeginPlace(0, "House_Lv1", "Default_GoodGuy"); }},
        {"the last one stands", "<()>", [](auto& building) { building.FinishPlacement(true); }},
        {"the scene goes", "<()>", [](auto&) {}},
    };
    for (const auto& each : cases) {
        Witness::heard.clear();
        {
            BuildModeController building(std::make_unique<FreeOrders>(1));
            building.BeginPlace(0, "Wall_Lv1", "Default_GoodGuy");
            each.end(building);
            building.Tick();
        }
        EXPECT_EQ(Witness::heard, each.heard) << each.how;
    }
}

TEST_F(BuildMode, TheNextOneNeverBeginsOnThoseThatWereOrdered) {
    const IVec2 clearings[] = {{8, 8}, {11, 8}, {20, 8}};  // in a wood
    for (int i = 0; i < 900; ++i) terrain.Grid().TryGetTile(i % 30, i / 30)->top = {TopLogic::kTree};
    for (IVec2 clearing : clearings) terrain.Grid().TryGetTile(clearing.x, clearing.y)->top = {};
    BuildModeController building(std::make_unique<FreeOrders>(3));
    building.BeginPlace(0, "Wall_Lv1", "Default_GoodGuy");
    for (IVec2 clearing : clearings) {
        ASSERT_TRUE(building.OpenPlan());
        EXPECT_EQ(building.OpenPlan()->GetCell(), clearing);
        building.FinishPlacement(true);
    }
}

TEST_F(BuildMode, ALineOfRailsGoesOnBeforeItsLastPieceIsLaid) {
    auto& building = GameFacade::Create<BuildModeController>(std::make_unique<FreeOrders>(2));
    building.BeginPlace(0, "TrainTrack_I", "Default_GoodGuy");
    const IVec2 first = building.OpenPlan()->GetCell();
    building.FinishPlacement(true);
    EXPECT_EQ(building.OpenPlan()->GetCell(), first + IVec2(0, 3));
}

TEST_F(BuildMode, RailsBesideOthersLookDifferentAfterEachTurn) {
    Spawn("TrainTrack_I", {15, 12});
    for (const char* piece : {"TrainTrack_I", "TrainTrack_L", "TrainTrack_T"}) {
        PlacementSpot spot{.metaID = piece, .position = FGCommonUtil::CellCentre({15, 15})};
        const auto ends = [&] { return OSO_CP_Track::ShapeOf(piece).Turned(spot.yaw).ends; };
        for (int turn = 0; turn < 4; ++turn) {
            const uint8_t before = ends();
            spot.yaw = TrackPlacer::NextYaw(spot);
            EXPECT_NE(ends(), before) << piece;
        }
    }
}

TEST_F(BuildMode, GatherersBeginBesideMostOfWhatTheyGather) {
    SceneFlowState::Get().scene = SceneId::EGM_EDIT;  // where it needs no energy
    const auto putRock = [&](IVec2 tile) { terrain.Grid().TryGetTile(tile.x, tile.y)->top = {TopLogic::kRock}; };
    putRock({12, 15});
    for (int i = 0; i < 9; ++i) putRock({22 + i % 3, 8 + i / 3});
    BuildModeController building(std::make_unique<FreeOrders>(1));
    building.BeginPlace(0, "Quarry", "Default_GoodGuy");
    EXPECT_GE(GatheredLand::kRocks.FreeTilesAround(building.OpenPlan()->plan.spot, terrain.Grid()).size(), 6u);
}

TEST_F(BuildMode, TrapsBeginOnTheRoadWhereTheyAreSeen) {
    Node& eye = Node::Make("Main Camera");
    eye.SetPosition({15, 20, -5});
    eye.SetRotation(FromEuler({45, 0, 0}));
    eye.Add<Camera>();
    Spawn("Homebase_Defence_Lv1", {15, 15});
    const IVec2 behind(15, 18), before(15, 5);
    for (IVec2 road : {behind, before}) Tread(road);
    BuildModeController building(std::make_unique<FreeOrders>(1));
    building.BeginPlace(0, "Trap_Spike_Lv1", "Default_GoodGuy");
    EXPECT_EQ(building.OpenPlan()->GetCell(), before);
}

TEST_F(BuildMode, HousesBeginBesideTheRoadAndWallsWhereverOneLooks) {
    SceneFlowState::Get().scene = SceneId::EGM_EDIT;  // where they need no energy
    BuildModeController building(std::make_unique<FreeOrders>(1));
    const auto tilesOf = [&](const char* metaID) {
        building.BeginPlace(0, metaID, "Default_GoodGuy");
        return PlacementCheck(building.OpenPlan()->plan.spot, terrain.Grid()).Cells();
    };
    const auto isRoad = [&](const auto& cell) { return terrain.Grid().TryGetTile(cell.tile)->IsTrodden(); };
    for (const auto& cell : tilesOf("House_Lv1")) Tread(cell.tile);
    EXPECT_TRUE(std::ranges::all_of(tilesOf("Wall_Lv1"), isRoad));
    EXPECT_TRUE(std::ranges::none_of(tilesOf("House_Lv1"), isRoad));
}

TEST_F(BuildMode, HousesBeginWhereTheyHideNoHero) {
    SceneFlowState::Get().scene = SceneId::EGM_EDIT;
    BuildModeController building(std::make_unique<FreeOrders>(1));
    const auto placeOf = [&] {
        building.BeginPlace(0, "House_Lv1", "Default_GoodGuy");
        return building.OpenPlan()->plan.spot.position;
    };
    const Vec3 usual = placeOf();
    Spawn("Hero_Knight", FGCommonUtil::CellKey(usual));
    map.Pass(0.1f);
    EXPECT_GT(glm::distance(placeOf(), usual), 2);
}

TEST_F(BuildMode, DamagedMapsWithThingsOfUnknownSidesCanBeEdited) {
    SceneFlowState::Get().scene = SceneId::EGM_EDIT;
    Spawn("Homebase_Defence_Lv1", {20, 20}, "Gone");
    BuildModeController building(std::make_unique<FreeOrders>(1));
    building.BeginPlace(0, "House_Lv1", "Gone");
    EXPECT_TRUE(building.OpenPlan());
}

TEST_F(BuildMode, WallsCloseWaysButDontFillThem) {
    const auto canStandAt = [&](IVec2 tile, bool isEdited = false) {
        const PlacementCheck check({.metaID = "Wall_Lv1",
                                    .position = FGCommonUtil::CellCentre(tile),
                                    .influenceID = "Default_GoodGuy",
                                    .isEdited = isEdited},
                                   terrain.Grid());
        return check.IsPlaceable();
    };
    for (IVec2 tile : {IVec2{9, 10}, {10, 10}, {11, 10}}) Spawn("Wall_Lv1", tile);
    EXPECT_TRUE(canStandAt({10, 11})) << "a plain row may become thicker";
    Spawn("Wall_Lv1", {10, 9});
    EXPECT_FALSE(canStandAt({10, 11}));
    EXPECT_FALSE(canStandAt({10, 14}));
    EXPECT_TRUE(canStandAt({10, 15}));
    EXPECT_TRUE(canStandAt({10, 11}, true)) << "in the editor";
}

TEST_F(BuildMode, FoundationsStandAtTheEdgesOfHills) {
    terrain.Grid().ForEachTileInRect({5, 5, 12, 12}, [](TileInfo& tile) { tile.top = {TopLogic::kHill}; });
    const auto canStandAt = [&](IVec2 tile) {
        const PlacementCheck check({.metaID = "TD_TowerFoundation",
                                    .position = FGCommonUtil::CellCentre(tile),
                                    .influenceID = "Default_GoodGuy",
                                    .isEdited = true},
                                   terrain.Grid());
        return check.IsPlaceable();
    };
    EXPECT_TRUE(canStandAt({6, 8}));
    EXPECT_FALSE(canStandAt({10, 10})) << "inside";
    EXPECT_FALSE(canStandAt({4, 8})) << "half beside it";
}

}  // namespace
}  // namespace fg
