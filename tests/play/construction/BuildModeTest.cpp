#include "engine/input/Actions.h"
#include "play/construction/BuildModeController.h"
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

TEST_F(BuildMode, GoesOnWithTheRowOfTheLastTwo) {
    BuildModeController building(std::make_unique<FreeOrders>(5));
    const auto placeNext = [&] {
        const IVec2 tile = building.OpenPlan()->GetCell();
        building.FinishPlacement(true);
        return tile;
    };
    building.BeginPlace(0, "Wall_Lv1", "Default_GoodGuy", FGCommonUtil::CellCentre({8, 8}));
    EXPECT_EQ(placeNext(), IVec2(8, 8));
    EXPECT_EQ(placeNext(), IVec2(9, 8));
    building.BeginPlace(0, "Wall_Lv1", "Default_GoodGuy", FGCommonUtil::CellCentre({9, 9}));
    placeNext();
    EXPECT_EQ(placeNext(), IVec2(9, 10)) << "it has turned";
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

TEST_F(BuildMode, RailsThatAreMovedALittleJoinWhatTheyJoinedBefore) {
    Spawn("TrainTrack_I", {15, 12});
    PlacementSpot spot{.metaID = "TrainTrack_I", .moved = Spawn("TrainTrack_I", {15, 15})};
    for (const IVec2 tile : {IVec2(16, 15), IVec2(15, 17)}) {
        spot.position = FGCommonUtil::CellCentre(tile);
        TrackPlacer::Snap(spot);
        EXPECT_EQ(FGCommonUtil::CellKey(spot.position), tile.x == 16 ? IVec2(15, 15) : tile);
    }
}

TEST_F(BuildMode, TunnelsNearEitherEndOfARailOpenTowardsIt) {
    Spawn("TrainTrack_I", {15, 15});
    for (IVec2 tile : {IVec2{17, 20}, {14, 10}}) {
        PlacementSpot spot{.metaID = "TrainCave", .position = FGCommonUtil::CellCentre(tile)};
        TrackPlacer::Snap(spot);
        EXPECT_NE(TrackPlacer::JoinedEnds(spot), TrackEnd::kNone) << tile.y;
    }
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
