#include <gtest/gtest.h>

#include "data/schema/MessageIO.h"
#include "proto_game_core.pb.h"
#include "services/StoragePaths.h"
#include "world/objects/ObjectsWorld.h"
#include "world/tracks/TrackFiles.h"
#include "world/tracks/TrackWalker.h"

namespace fg {
namespace {

/// Track on a meadow, laid as map makers do.
struct Tracks : testing::Test {
    ObjectsWorld map;
    ObjectsPeer game;
    TrackLayer& rails = game.objects.rails;

    Tracks() { game.net.StartHost(); }

    OSOHost& Put(const std::string& metaID, IVec2 tile, float yaw = 0) {
        return *game.objects.facade.SpawnOnServer({.position = FGCommonUtil::CellCentre(tile),
                                                   .rotationY = yaw,
                                                   .metaID = metaID,
                                                   .shili = "Default_GoodGuy"});
    }
    /// A ring over a crossing, which has two blind arms besides.
    void LayLoop() {
        Put("TrainTrack_Cross", {10, 10});
        Put("TrainTrack_I", {10, 13}, 180);
        Put("TrainTrack_L", {10, 16}, 270);
        Put("TrainTrack_L", {13, 16}, 0);
        Put("TrainTrack_I", {13, 13}, 179.99f);
        Put("TrainTrack_L", {13, 10}, 90);
        Put("TrainTrack_I", {10, 7});
        Put("TrainTrack_I", {7, 10}, 90);
    }
    bool IsOnRails(Vec3 place) { return game.terrain.Grid().TryGetTile(FGCommonUtil::CellKey(place))->HasTrainTrack(); }
};

TEST_F(Tracks, AreRunAlongWithoutAJumpUntilTheyEnd) {
    Put("TrainTrack_I", {10, 4});
    Put("TrainTrack_L", {10, 7}, 270);
    Put("TrainTrack_T", {13, 7}, 180);
    Put("TrainTrack_L", {16, 7}, 90);
    Put("TrainTrack_I", {16, 10}, 270);  // lies across: nothing is joined to it
    OSOHost& train = Put("House_Lv1", {25, 25});
    for (const bool onRails : {true, false}) {
        TrackWalker walker({.onRails = onRails});
        EXPECT_FALSE(walker.Begin(rails, train, {4, 0, 4}, {0, 0, 1}));
        ASSERT_TRUE(walker.Begin(rails, train, {10.5f, 0, 3.5f}, {1, 0, 0}));
        Vec3 before = walker.Place();
        float way = 0;
        while (walker.Go(0.1f) == TrackWalker::Step::Goes && way < 50) {
            const float step = glm::distance(before, walker.Place());
            ASSERT_NEAR(step, 0.1f, 0.03f) << way;
            ASSERT_TRUE(IsOnRails(walker.Place())) << way;
            before = walker.Place();
            way += step;
        }
        const Vec3 end = onRails ? Vec3(16.5f, 0, 9) : Vec3(16.5f, 0, 7.5f);
        EXPECT_LT(glm::distance(walker.Place(), end), 0.11f) << walker.Place().x << " " << walker.Place().z;
        EXPECT_GT(walker.Heading().z + (onRails ? 0 : 1), 0.99f);
        walker.Leave();
        for (const auto& [middle, piece] : rails.All()) EXPECT_FALSE(piece.taken) << middle.first;
    }
}

TEST_F(Tracks, NeverCarryTwoOnOnePieceNorHoldAnybodyForever) {
    LayLoop();
    constexpr IVec2 kStarts[] = {{10, 7}, {10, 16}, {13, 13}};
    std::vector<TrackWalker> walkers(std::size(kStarts));
    std::vector<OSOHost*> rafts;
    for (size_t i = 0; i < walkers.size(); ++i) {
        rafts.push_back(&Put("House_Lv1", {20 + 3 * static_cast<int>(i), 25}));
        ASSERT_TRUE(walkers[i].Begin(rails, *rafts[i], FGCommonUtil::CellCentre(kStarts[i]), {0, 0, 1}));
    }
    constexpr int kLongestWait = 2000;  // frames, in which it could pass 13 pieces
    std::vector<int> lastStep(walkers.size());
    for (int frame = 0; frame < 60'000; ++frame) {
        for (size_t i = 0; i < walkers.size(); ++i) {
            const IVec2 piece = walkers[i].Where().piece;
            if (walkers[i].Go(0.02f) != TrackWalker::Step::Goes) walkers[i].TurnBack();
            if (walkers[i].Where().piece != piece) lastStep[i] = frame;
            ASSERT_LT(frame - lastStep[i], kLongestWait) << i;
            for (size_t other = 0; other < i; ++other)
                ASSERT_GT(glm::distance(walkers[i].Place(), walkers[other].Place()), 2) << frame;
        }
    }
}

TEST_F(Tracks, KeepTheirPiecesForWhoComesBackInALoadedGame) {
    LayLoop();
    OSOHost& raft = Put("House_Lv1", {25, 25});
    const auto held = [&] {
        std::vector<std::pair<int, int>> pieces;
        for (const auto& [middle, piece] : rails.All()) {
            if (piece.taken) pieces.push_back(middle);
        }
        return pieces;
    };
    for (const TrackGait& gait : {TrackGait(), TrackGait{.nose = 0.7f, .tail = 2, .onRails = true}}) {
        TrackWalker walker(gait);
        ASSERT_TRUE(walker.Begin(rails, raft, FGCommonUtil::CellCentre({10, 16}), {0, 0, 1}));
        for (int step = 0; step < 100; ++step) {
            if (walker.Go(0.17f) != TrackWalker::Step::Goes) walker.TurnBack();
            const auto before = held();
            const TrackWalker::Spot saved = walker.Where();
            walker.Leave();
            ASSERT_TRUE(walker.Resume(rails, raft, saved));
            ASSERT_EQ(held(), before) << step << " " << saved.way;
        }
        walker.Leave();
    }
}

TEST_F(Tracks, KeepTheirTilesWhenOtherPiecesGo) {
    OSOHost& first = Put("TrainTrack_Cross", {10, 10});
    Put("TrainTrack_L", {11, 10}, 180);
    EXPECT_TRUE(IsOnRails({12.5f, 0, 11.5f})) << "a bend cuts the tile inside its corner";
    game.objects.facade.Remove(first);
    EXPECT_TRUE(IsOnRails({11.5f, 0, 10.5f}));
    EXPECT_FALSE(IsOnRails({9.5f, 0, 10.5f}));
    EXPECT_EQ(rails.All().size(), 1u);
}

TEST_F(Tracks, OfAListAreLaidWhereNoObjectHasLaidThem) {
    Put("TrainTrack_T", {10, 10});
    Proto_TrainSystem_SaveData list;
    for (const IVec2 tile : {IVec2(10, 10), IVec2(10, 13), IVec2(99, 99)}) {
        auto& piece = *list.add_list();
        piece.set_metaid("TrainTrack_L");
        piece.set_tilex(tile.x);
        piece.set_tiley(tile.y);
        piece.set_rotation(90);
    }
    map.storage.Write(StoragePaths::kInitFolder + std::string("/TrainSystem.init"), WriteMessage(list));
    map.flow.enterArgs.savePath = StoragePaths::kEditorQuickSave;
    TrackFiles::Open(game.objects);
    ASSERT_EQ(rails.All().size(), 2u) << "none off the map";
    EXPECT_EQ(rails.WithMiddle({10, 10})->ends, TrackEnd::kWest | TrackEnd::kNorth | TrackEnd::kEast);
    EXPECT_EQ(rails.WithMiddle({10, 13})->ends, TrackEnd::kWest | TrackEnd::kNorth);
}

}  // namespace
}  // namespace fg
