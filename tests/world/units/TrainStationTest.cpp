#include "proto_game_core.pb.h"
#include "world/units/UnitsWorld.h"
#include "world/units/trains/ITrainStop.h"

namespace fg {
namespace {

struct TrainCount final : OSOComponent, ITrainStop {
    int trains = 0;
    void OnTrainEnter(const Mono_OSO_Container_Core&) override { ++trains; }
};

struct TrainStations : UnitsWorld {};

TEST_F(TrainStations, StopATrainOnceWhereverItIsSavedAndLoaded) {
    const auto put = [this](const std::string& metaID, IVec2 tile, float yaw) {
        return game.objects.facade.SpawnOnServer(
            {.position = FGCommonUtil::CellCentre(tile), .rotationY = yaw, .metaID = metaID, .shili = kHumans});
    };
    for (int z : {5, 8, 11, 14, 17, 20, 23}) put("TrainTrack_I", {10, z}, 0);
    const TrainCount& station = put("TrainStation", {14, 14}, 270)->AddComponent<TrainCount>();
    OSOHost* train = put("Train_Transport", {10, 5}, 0);
    for (int i = 0; i < 120; ++i) {
        Pass(0.1f);
        const Proto_OSO_SaveData_EachObject saved = train->CreateSaveRecord();
        game.objects.facade.Remove(*train);
        train = game.objects.facade.CreateFromSave(saved, OSOInitMode::GamePlay_LoadFromSave);
    }
    EXPECT_GT(train->Root().Position().z, 18) << "it has gone on";
    EXPECT_EQ(station.trains, 1);
}

}  // namespace
}  // namespace fg
