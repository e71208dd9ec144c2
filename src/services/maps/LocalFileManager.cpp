/*
 * Makes the records that say where a save of a map belongs, and picks out the saves of games that
 * were left. For the open map, the project and the kind of save come from the scene's state;
 * EditorQuickSave is given its project instead. Quick saves and left games have fixed ids, and
 * since the id is also the file's name, each of them leads to the same files every time, while
 * ordinary saves get a new id. Nothing is written here: callers receive a record in memory.
 */
#include "services/maps/LocalFileManager.h"

#include <fmt/format.h>

#include "core/FGLog.h"
#include "core/util/FGRandomHexId.h"
#include "engine/files/Storage.h"
#include "services/StoragePaths.h"
#include "services/maps/DescFileIndex.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {
namespace {

SaveRecord MakeRecord(const MapProjectRecord& project, bool isFromEditor, const std::string& name,
                      const std::string& guid) {
    SaveRecord record;
    // Saves lie below their project's own folder, those of the editor apart from those of play.
    record.folder = project.folder + (isFromEditor ? StoragePaths::kEditorSaves : StoragePaths::kGameSaves);
    record.name = guid;
    record.area = project.area;
    record.desc.set_type(FileEntry::kSave);
    record.desc.set_save_type(isFromEditor ? 1 : 0);
    record.desc.set_guid(guid);
    record.desc.set_name(name);
    MapProjectRecord::CopyLand(project.desc, record.desc);
    return record;
}

/// For the map that is open.
std::optional<SaveRecord> MakeRecord(const std::string& name, const std::string& guid) {
    const SceneFlowState& flow = SceneFlowState::Get();
    const bool isEditor = flow.scene == SceneId::EGM_EDIT;
    // In a scene that neither edits nor plays, or without a project, there is no folder for a save
    // to lie in.
    if ((!isEditor && flow.scene != SceneId::RUNTIME) || !flow.enterArgs.mapProject) {
        FGLog::LogError("Error_25384");
        return std::nullopt;
    }
    return MakeRecord(*flow.enterArgs.mapProject, isEditor, name, guid);
}

constexpr const char* kQuickSaveName = "快速存档";  // a key of the text table
constexpr const char *kEditorGuid = "Special_GUID_QuickSave_EGM", *kGameGuid = "Special_GUID_QuickSave_Runtime";

const std::string kLeftGuid = "WhenYouLeft";

// Each pair of flags has its own id: an endless game with friends gives
// "WhenYouLeftEndlessWithFriends", an ordinary one alone just "WhenYouLeft". All begin with
// kLeftGuid, which IsLeftGame relies on.
std::string LeftGuid(bool isEndless, bool isAlone) {
    return fmt::format("{}{}{}", kLeftGuid, isEndless ? "Endless" : "", isAlone ? "" : "WithFriends");
}

}  // namespace

std::optional<SaveRecord> LocalFileManager::CreateSaveRecord(const std::string& displayName) {
    return MakeRecord(displayName, FGRandomHexId::NewId());
}

std::optional<SaveRecord> LocalFileManager::GetQuickSaveRecord() {
    // Every scene but the editor takes the game's id here; MakeRecord then refuses those that
    // aren't RUNTIME.
    return MakeRecord(kQuickSaveName, SceneFlowState::Get().scene == SceneId::EGM_EDIT ? kEditorGuid : kGameGuid);
}

std::optional<SaveRecord> LocalFileManager::GetLeftGameRecord(bool isEndless, bool isAlone) {
    // Endless is asked first, so an endless game with friends is called "Result/Endless"; only its
    // id tells that friends were there.
    const char* name = isEndless ? "Result/Endless" : isAlone ? "Saves/WhenYouLeft" : "Menu/Friends";
    return MakeRecord(name, LeftGuid(isEndless, isAlone));
}

std::vector<SaveRecord> LocalFileManager::LeftGames(const MapProjectRecord& project, bool isEndless, bool isAlone) {
    std::vector<SaveRecord> games = DescFileIndex::ScanSaves(RuntimeSaveFolder(project));
    const std::string guid = LeftGuid(isEndless, isAlone);
    // Compares whole ids, because "WhenYouLeft" is also the beginning of the other three.
    std::erase_if(games, [&](const SaveRecord& game) { return game.desc.guid() != guid; });
    return games;
}

bool LocalFileManager::IsLeftGame(const SaveRecord& save) {
    return save.desc.guid().starts_with(kLeftGuid);
}

// Has the same id as GetQuickSaveRecord gives in the editor, so for the same project both mean the
// same save.
SaveRecord LocalFileManager::EditorQuickSave(const MapProjectRecord& project) {
    return MakeRecord(project, true, kQuickSaveName, kEditorGuid);
}

// Counts the description files without reading them, so one that is damaged counts too.
bool LocalFileManager::HasRuntimeSaves(const MapProjectRecord& project) {
    return !Storage::Get().ListFiles(RuntimeSaveFolder(project), "*.desc").empty();
}

}  // namespace fg
