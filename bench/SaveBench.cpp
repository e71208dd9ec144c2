#include <benchmark/benchmark.h>

#include "engine/files/Disk.h"
#include "engine/files/Storage.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Routine.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "proto_game_core.pb.h"
#include "services/StoragePaths.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/scene/SceneFlowState.h"
#include "world/map/MapGenerator.h"
#include "world/map/MapProtoConverter.h"

namespace fg {
namespace {

/// The largest map that players can make, with many buildings.
struct LargeMap : Trackable {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "farrowgate-save-bench";
    Clock clock;
    Templates templates{[](const std::string&) { return std::nullopt; }};
    Scenes scenes;
    Routines routines;
    ObjectLoop loop;
    Storage storage{folder};
    SceneFlowState flow;
    SaveCoordinator saves;
    MapTileGrid grid;
    Proto_OSO_SaveData objects;

    LargeMap() {
        storage.AddScratchFolder(StoragePaths::kRuntimeFolder);
        storage.AddScratchFolder(StoragePaths::kSavingFolder);
        MapGenerator::Generate({MapMode::Defence, 150, 1}, grid);
        for (int i = 0; i < 1000; ++i) {
            Proto_OSO_SaveData_EachObject& object = *objects.add_osolist();
            object.set_posx(static_cast<float>(i % 150));
            object.set_posz(static_cast<float>(i) / 150);
            object.set_metaid("Tower_Archer_Lv1");
            object.set_instanceid(fmt::format("{:x}", i * 7919));
        }
        auto project = std::make_shared<MapProjectRecord>();
        project->folder = "/WorkSpace/large";
        flow.scene = SceneId::EGM_EDIT;
        flow.enterArgs.mapProject = project;
        saves.Keep("Terrain.init", this, [](LargeMap& map) { return MapProtoConverter::SaveToProto(map.grid); });
        saves.Keep("OSO.init", this, [](LargeMap& map) { return map.objects; });
    }
    ~LargeMap() override {
        loop.Quit();
        std::filesystem::remove_all(folder);
    }
    std::string Archive() const { return "/WorkSpace/large" + std::string(StoragePaths::kEditorQuickSave); }
};

// --- save: a quick save, during which the game stands still, against writing a file of the same size to the disk

void QuickSave(benchmark::State& state) {
    LargeMap map;
    for (auto _ : state) {
        if (!map.saves.QuickSave(false)) state.SkipWithError("not saved");
    }
}
BENCHMARK(QuickSave)->Name("save");

void QuickSaveBeside(benchmark::State& state) {
    LargeMap map;
    for (auto _ : state) {
        map.saves.QuickSaveBeside(false);
        state.PauseTiming();
        map.saves.Finish();
        state.ResumeTiming();
    }
}
BENCHMARK(QuickSaveBeside)->Name("save that the game doesn't wait for");

void QuickSaveBaseline(benchmark::State& state) {
    LargeMap map;
    map.saves.QuickSave(false);
    const std::string archive = map.storage.Read(map.Archive()).value_or("");
    for (auto _ : state) WriteWholeFile(map.folder / "plain", archive);
}
BENCHMARK(QuickSaveBaseline)->Name("save/baseline");

}  // namespace
}  // namespace fg
