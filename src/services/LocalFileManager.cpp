#include "services/LocalFileManager.h"

#include "core/FGLog.h"
#include "core/scene/SceneFlowState.h"
#include "core/util/FGRandomHexId.h"
#include "engine/files/Storage.h"
#include "services/StoragePaths.h"

namespace fg {
namespace {

std::optional<SaveRecord> MakeRecord(const std::string& displayName, const std::string& guid) {
    const SceneFlowState& flow = SceneFlowState::Get();
    const bool isEditor = flow.scene == SceneId::EGM_EDIT;
    if ((!isEditor && flow.scene != SceneId::RUNTIME) || !flow.enterArgs.mapProject) {
        FGLog::LogError("Error_25384");
        return std::nullopt;
    }
    SaveRecord record;
    record.folder = flow.enterArgs.mapProject->folder + (isEditor ? "/Save/EGM" : "/Save/Runtime");
    record.name = guid;
    record.area = flow.enterArgs.mapProject->area;
    record.desc.set_type(FileEntry::kSave);
    record.desc.set_save_type(isEditor ? 1 : 0);
    record.desc.set_guid(guid);
    record.desc.set_name(displayName);
    return record;
}

}  // namespace

std::optional<SaveRecord> LocalFileManager::CreateSaveRecord(const std::string& displayName) {
    return MakeRecord(displayName, FGRandomHexId::NewId());
}

std::optional<SaveRecord> LocalFileManager::GetQuickSaveRecord() {
    const bool isEditor = SceneFlowState::Get().scene == SceneId::EGM_EDIT;
    return MakeRecord("快速存档", isEditor ? "Special_GUID_QuickSave_EGM" : "Special_GUID_QuickSave_Runtime");
}

bool LocalFileManager::HasRuntimeSaves(const MapProjectRecord& project) {
    return !Storage::Get().ListFiles(RuntimeSaveFolder(project), "*.desc").empty();
}

}  // namespace fg
