#include "proto_game_core.pb.h"
#include "world/units/UnitsWorld.h"
#include "world/units/trains/ITrainStop.h"

namespace fg {
namespace {

struct TrainCount final : OSOComponent, ITrainStop {
    int trains = 0;
    void OnTrainEnter(const Mono_OSO_Container_Core&) override { ++trains; }
};

struct TrainStations : UnitsWorld {
    OSOHost* Put(const std::string& metaID, IVec2 tile, float yaw) {
        return game.objects.facade.SpawnOnServer(
            {.position = FGCommonUtil::CellCentre(tile), .rotationY = yaw, .metaID = metaID, .shili = kHumans});
    }
    /// A line and, half way, a station.
    OSOHost& PutStation() {
        for (int z : {5, 8, 11, 14, 17, 20, 23}) Put("TrainTrack_I", {10, z}, 0);
        return *Put("TrainStation", {14, 14}, 270);
    }
};

TEST_F(TrainStations, StopATrainOnceWhereverItIsSavedAndLoaded) {
    const TrainCount& station = PutStation().AddComponent<TrainCount>();
    OSOHost* train = Put("Train_Transport", {10, 5}, 0);
    for (int i = 0; i < 120; ++i) {
        Pass(0.1f);
        const Proto_OSO_SaveData_EachObject saved = train->CreateSaveRecord();
        game.objects.facade.Remove(*train);
        train = game.objects.facade.CreateFromSave(saved, OSOInitMode::GamePlay_LoadFromSave);
    }
    EXPECT_GT(train->Root().Position().z, 18) << "it has gone on";
    EXPECT_EQ(station.trains, 1);
}

TEST_F(TrainStations, LetTrainsPassWhenAScriptHasClosedThem) {
    OSOHost& station = PutStation();
    const TrainCount& count = station.AddComponent<TrainCount>();
    station.OwnProperties().GetOrCreate(Properties::kTrainEntersStation).SetValue(false);
    const OSOHost* train = Put("Train_Transport", {10, 5}, 0);
    for (int i = 0; i < 120 && train->Root().Position().z < 18; ++i) Pass(0.1f);
    EXPECT_GT(train->Root().Position().z, 17);
    EXPECT_EQ(count.trains, 0);
}

TEST_F(TrainStations, SeeTheSameTrainAsOftenAsItComesRoundARing) {
    struct Corner {
        IVec2 tile;
        float yaw;
    };
    for (const auto& [tile, yaw] : {Corner{{10, 10}, 180}, {{10, 16}, 270}, {{16, 16}, 0}, {{16, 10}, 90}})
        Put("TrainTrack_L", tile, yaw);
    for (IVec2 tile : {IVec2(10, 13), {16, 13}}) Put("TrainTrack_I", tile, 0);
    for (IVec2 tile : {IVec2(13, 10), {13, 16}}) Put("TrainTrack_I", tile, 90);
    const TrainCount& station = Put("TrainStation", {6, 13}, 90)->AddComponent<TrainCount>();
    Put("Train_Transport", {10, 13}, 0);
    for (int i = 0; i < 600; ++i) Pass(0.1f);
    EXPECT_GT(station.trains, 4);
}

}  // namespace
}  // namespace fg
