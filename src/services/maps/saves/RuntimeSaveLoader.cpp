/*
 * Decides which archive a scene begins with and unpacks it into the runtime folder.
 * CurrentSavePath makes the choice from SceneFlowState, and the other methods ask it again instead
 * of storing the answer. PrepareRuntimeFolder first mends a built-in map, then unpacks; when that
 * fails, the editor tries to rescue the map, while other scenes put the save aside or note the
 * damage. It also tells SaveCoordinator whether what was loaded is damaged, which decides how
 * later saves treat the old files.
 */
#include "services/maps/saves/RuntimeSaveLoader.h"

#include "core/FGLog.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "engine/net/Net.h"
#include "proto_game_core.pb.h"
#include "services/StoragePaths.h"
#include "services/maps/BuiltInMaps.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {
namespace {

/// Enough to recognise the map.
bool HasLandAndObjects() {
    Proto_Terrain_SaveData land;
    Proto_OSO_SaveData objects;
    const auto read = [](const char* file, google::protobuf::Message& message) {
        const std::string path = StoragePaths::kInitFolder + std::string(file);
        // Partly readable is enough here, as the map has just been rescued. A missing file is read
        // as empty bytes.
        return ReadStoredMessage(Storage::Get().Read(path).value_or(""), message, path) != StoredState::Unreadable;
    };
    return read("/Terrain.init", land) && !land.tilelist().empty() && read("/OSO.init", objects);
}

/// Such a save has lost something: the file of the objects isn't empty even when nothing stands any more.
bool IsGameWithoutObjects() {
    const bool isGame = SceneFlowState::Get().scene == SceneId::RUNTIME && !RuntimeSaveLoader::IsNewGame();
    // Looks into the runtime folder, so the save must have been unpacked before.
    return isGame && Storage::Get().Read(StoragePaths::kInitFolder + std::string("/OSO.init")).value_or("").empty();
}

/// Opens what can be rescued of a damaged map, or else another version of it.
bool OpenWhatIsLeft(const std::string& save) {
    Storage& storage = Storage::Get();
    // Set before the rescue: what it brings back may have gaps, and SaveCoordinator then keeps
    // copies before it overwrites anything. A version that unpacks completely clears it again.
    SaveCoordinator::Get().SetDamaged(true);
    if (storage.Rescue(save, StoragePaths::kRuntimeFolder) && HasLandAndObjects()) return true;
    const std::string versions = SceneFlowState::Get().enterArgs.mapProject->folder + StoragePaths::kEditorSaves;
    for (const SaveRecord& version : DescFileIndex::ScanSaves(versions)) {
        // Skips the archive that has just failed, and goes on to the next when one can't be
        // unpacked.
        if (version.Archive() == save || !storage.UnpackFile(version.Archive(), StoragePaths::kRuntimeFolder)) continue;
        SaveCoordinator::Get().SetDamaged(false);
        // The damaged save is put out of the way, and opening fails if that isn't possible.
        return storage.KeepAside(save).has_value();
    }
    storage.NoteDamaged(save);
    return false;
}

/// Installs a map that comes with the game again when its file is lost or damaged.
void MendBuiltInMap(const std::string& save) {
    constexpr std::string_view kPackage = "/Mod";
    const MapProjectRecord* map = SceneFlowState::Get().enterArgs.mapProject.get();
    // Concerns the map's own editor save alone, not a game or another version that was chosen.
    if (!map || !map->folder.ends_with(kPackage) || save != map->folder + StoragePaths::kEditorQuickSave) return;
    const std::string& id = map->desc.guid();
    const bool isWhole = Storage::Get().FileExists(save) && Storage::Get().IsWholeArchive(save);
    if (isWhole || !BuiltInMaps::ReadDesc(id)) return;
    // The installer wants the folder around the package: "x/7/Mod" without its last 4 characters
    // is "x/7".
    BuiltInMaps::Install(id, map->folder.substr(0, map->folder.size() - kPackage.size()));
}

/// A game keeps the land on which it was begun. The map's may have changed since, or may still be that of another game
/// that was open before.
void TakeLandOf(const std::string& save) {
    // Works on a copy, since others may share the record to which mapProject points.
    auto map = std::make_shared<MapProjectRecord>(*SceneFlowState::Get().enterArgs.mapProject);
    std::optional<Proto_EGM_FileDesc> land = FileEntry::ReadDesc(save.substr(0, save.rfind('.')) + ".desc");
    // A game without a noted land takes that of the map, read from the disk and not from the
    // record in memory, which may still have the land of another game.
    if (!land || land->project_mapsize_x() == 0) land = FileEntry::ReadDesc(map->FilePath(".desc"));
    if (!land) return;
    MapProjectRecord::CopyLand(*land, map->desc);
    SceneFlowState::Get().enterArgs.mapProject = std::move(map);
}

}  // namespace

std::string RuntimeSaveLoader::CurrentSavePath() {
    const SceneFlowState& flow = SceneFlowState::Get();
    const SceneEnterArgs& args = flow.enterArgs;
    // An explicit path wins over everything. After it comes the game's quick save, unless the
    // scene is the editor, a fresh start is wanted or the file is missing; then the editor's quick
    // save. The result is empty without a path and a map.
    if (!args.savePath.empty()) return args.savePath;
    if (!args.mapProject) return {};
    const std::string game = args.mapProject->folder + StoragePaths::kGameQuickSave;
    if (flow.scene != SceneId::EGM_EDIT && !args.isFreshStart && Storage::Get().FileExists(game)) return game;
    return args.mapProject->folder + StoragePaths::kEditorQuickSave;
}

bool RuntimeSaveLoader::IsNewGame() {
    // Follows from the current path, so the answer can change: once the game has written its quick
    // save, CurrentSavePath finds that one, and the game no longer counts as new.
    return SceneFlowState::Get().scene == SceneId::RUNTIME &&
           CurrentSavePath().ends_with(StoragePaths::kEditorQuickSave);
}

bool RuntimeSaveLoader::PrepareRuntimeFolder() {
    // Clears what the scene before has left; the steps below set it again where needed.
    SaveCoordinator::Get().SetDamaged(false);
    if (Net::Exists() && Net::Get().IsGuest()) return true;
    Storage& storage = Storage::Get();
    const std::string save = CurrentSavePath();
    // Before the file is looked for, so that a lost built-in map is there again by then.
    MendBuiltInMap(save);
    if (!save.empty() && storage.FileExists(save)) {
        if (storage.UnpackFile(save, StoragePaths::kRuntimeFolder)) {
            // After unpacking, so that a save that can't be opened doesn't change the land of the
            // scene.
            if (SceneFlowState::Get().scene == SceneId::RUNTIME && !IsNewGame()) TakeLandOf(save);
            SaveCoordinator::Get().SetDamaged(IsGameWithoutObjects());
            return true;
        }
        FGLog::LogError("Error_25588");
        // A whole archive that can't be unpacked isn't to blame, so it is neither put aside nor
        // noted as damaged.
        if (storage.IsWholeArchive(save)) return false;  // it is the disk
        if (SceneFlowState::Get().scene == SceneId::EGM_EDIT) return OpenWhatIsLeft(save);
        RefuseSave();
        return false;
    }
    if (SceneFlowState::Get().scene != SceneId::EGM_EDIT) {
        FGLog::LogError("there is no save " + save);
        storage.NoteDamaged(save);
        return false;
    }
    // A new map: what an earlier scene left in the folder must not become part of it.
    return storage.Delete(StoragePaths::kRuntimeFolder) && storage.CreateFolder(StoragePaths::kRuntimeFolder);
}

void RuntimeSaveLoader::RefuseSave() {
    const std::string save = CurrentSavePath();
    // For "m/Save/3.sav" this is 7, which gives the folder "m/Save" and the name "3".
    const size_t slash = save.rfind('/') + 1;
    SaveRecord game;
    game.folder = save.substr(0, slash - 1);
    game.name = save.substr(slash, save.rfind('.') - slash);
    if (game.folder.ends_with(StoragePaths::kGameSaves)) {
        game.KeepAside();
    } else if (save.starts_with(StoragePaths::kMarketFolder)) {
        Storage::Get().KeepAside(save);  // the map can be had again
    } else {
        Storage::Get().NoteDamaged(save);
    }
}

}  // namespace fg
