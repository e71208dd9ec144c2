#pragma once
#include "core/CoreWorld.h"
#include "engine/TempFolder.h"
#include "engine/files/Storage.h"
#include "engine/ui/text/Texts.h"
#include "services/StoragePaths.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {

/// All that saving needs, with an empty folder for the player's files.
struct SavesWorld : CoreWorld {
    TempFolder folder;
    Storage storage{folder.path / "data"};
    Texts texts_{"en"};
    SceneFlowState flow;
    SaveCoordinator saves;

    SavesWorld() {
        storage.AddScratchFolder(StoragePaths::kRuntimeFolder);
        storage.AddScratchFolder(StoragePaths::kSavingFolder);
    }

    /// As the scene switch does it.
    void Enter(SceneId scene, std::shared_ptr<const MapProjectRecord> project) {
        FarrowgateFacade::CleanAllNotify();
        flow.scene = scene;
        flow.enterArgs = {.mapProject = std::move(project)};
    }
};

}  // namespace fg
