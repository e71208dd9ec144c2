/*
 * Decides which save a scene starts from and unpacks it into the runtime folder. CurrentSavePath
 * makes the choice from the enter arguments, and both IsNewGame and PrepareRuntimeFolder build on
 * it.
 */
#include "services/maps/RuntimeSaveLoader.h"

#include "core/FGLog.h"
#include "core/scene/SceneFlowState.h"
#include "engine/files/Storage.h"
#include "engine/net/Net.h"
#include "services/StoragePaths.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/SaveCoordinator.h"

namespace fg {

std::string RuntimeSaveLoader::CurrentSavePath() {
    const SceneFlowState& flow = SceneFlowState::Get();
    const SceneEnterArgs& args = flow.enterArgs;
    // An explicit path wins. Otherwise a game goes on from its quick save, unless there is none or
    // a fresh start was asked for; then it takes the editor's save, as the editor does.
    if (!args.savePath.empty()) return args.savePath;
    if (!args.mapProject) return {};
    const std::string game = args.mapProject->folder + StoragePaths::kGameQuickSave;
    if (flow.scene != SceneId::EGM_EDIT && !args.isFreshStart && Storage::Get().FileExists(game)) return game;
    return args.mapProject->folder + StoragePaths::kEditorQuickSave;
}

bool RuntimeSaveLoader::IsNewGame() {
    return SceneFlowState::Get().scene == SceneId::RUNTIME &&
           CurrentSavePath().ends_with(StoragePaths::kEditorQuickSave);
}

bool RuntimeSaveLoader::PrepareRuntimeFolder() {
    // A pure client unpacks nothing and leaves the folder as it is; a host that is both client and
    // server goes on.
    if (Net::Exists() && Net::Get().IsClient() && !Net::Get().IsServer()) return true;
    SaveCoordinator::Get().ForgetDamage();
    Storage& storage = Storage::Get();
    const std::string save = CurrentSavePath();
    if (!save.empty() && storage.FileExists(save)) {
        if (storage.UnpackFile(save, StoragePaths::kRuntimeFolder)) return true;
        FGLog::LogError("Error_25588");
        return false;
    }
    // Only the editor may begin without a save, in an empty folder. A save that exists but can't
    // be unpacked fails there too.
    if (SceneFlowState::Get().scene != SceneId::EGM_EDIT) {
        FGLog::LogError("Runtime场景,无法加载指定的存档: " + save);
        return false;
    }
    return storage.Delete(StoragePaths::kRuntimeFolder) && storage.CreateFolder(StoragePaths::kRuntimeFolder);
}

}  // namespace fg
