/*
 * Turns the player's map into an archive for others and publishes it as the next version. A staged
 * copy of the project gets the library scripts it uses and a description under the mod id, and is
 * then packed. Upload sends the archive, then the picture, then the request that announces the
 * version, each after the one before has succeeded. At the end the cached entry is brought up to
 * date and the same archive is kept on this device, so that PublishedCopy can find it.
 */
#include "services/maps/published/ModUploadAgent.h"

#include "engine/files/Storage.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "services/FileTroubles.h"
#include "services/StoragePaths.h"
#include "services/backend/ApiRequest.h"
#include "services/backend/FileUploadTask.h"
#include "services/backend/RemoteTableCache.h"
#include "services/backend/UserModCache.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/VirtualFolderDiskStore.h"
#include "services/maps/published/LocalModRecord.h"
#include "services/maps/published/ModPackage.h"
#include "services/maps/published/PublishedCopy.h"
#include "ui/popups/BusyCover.h"
#include "ui/popups/MessageDialog.h"

namespace fg {
namespace {

constexpr const char *kStage = "/Temp/Publish", *kArchive = "/Temp/Publish.zip", *kUnpackedSave = "/Temp/PublishSave";
constexpr const char *kPackages = "halvex-mod", *kPictures = "halvex-img";  // where the storage service keeps them

/// What the map uses of the player's library goes with it. `save` is that of the editor.
bool AddLibraryScripts(const std::string& save) {
    Storage& storage = Storage::Get();
    const std::string map = kUnpackedSave;
    const auto library = VirtualFolderDiskStore::ListTextFiles(StorageArea::GameLibrary, nullptr);
    // Without library scripts the save can stay packed as it is.
    if (library.empty()) return true;
    if (!storage.UnpackFile(save, map)) return false;
    // Searched as raw bytes for each script's guid, without parsing. When the file is missing the
    // text is empty, and no script is added.
    const std::string properties = storage.Read(map + "/Init/ShareBB.init").value_or("");
    bool isFine = true;
    for (const auto& script : library) {
        const std::string& id = script->desc.guid();  // stands there as it is, in whichever list
        if (properties.find(id) != std::string::npos) isFine &= storage.Copy(script->folder, map + "/Script/" + id);
    }
    // The save is packed again after all copies have succeeded; otherwise it stays as it was and
    // the false result ends the packing.
    isFine = isFine && storage.Pack(map, save);
    storage.Delete(map);
    return isFine;
}

/// All of the map but the games that were played on it, as an archive; empty when that fails.
std::string PackForOthers(const MapProjectRecord& project, const std::string& modId) {
    Storage& storage = Storage::Get();
    // Two records for the same staged folder: `former` still has the project's name and serves to
    // delete its description, `copy` writes the one named after modId. Its guid is set to modId as
    // well, because ModPackage::IsWhole compares both when the map is installed.
    MapProjectRecord former = project, copy = project;
    former.folder = copy.folder = kStage;
    copy.name = modId;
    copy.desc.set_guid(modId);
    const std::string stage = kStage, save = StoragePaths::kEditorQuickSave;
    // Works on the stage, so the player's project isn't touched. The whole Save folder goes, and
    // then the editor's quick save alone is copied back. The old description is deleted before the
    // new one is written; if both had the same name, the other order would remove the new one.
    const bool isPacked = storage.Copy(project.folder, stage) && storage.Delete(stage + "/Save") &&
                          storage.Copy(project.folder + save, stage + save) && AddLibraryScripts(stage + save) &&
                          former.DeleteDesc() && copy.SaveDesc() && storage.Pack(stage, kArchive);
    // Read into memory before the temporary files are deleted below.
    std::string archive = isPacked ? storage.Read(kArchive).value_or("") : "";
    storage.Delete(stage);
    storage.Delete(kArchive);
    return archive;
}

ApiRequest NewVersion(const MapProjectRecord& project, const std::string& modId, int version) {
    const AccountStore& account = AccountStore::Get();
    ApiRequest request;
    request.path = "/Keldra_Halvex/Mod_UpdateNewVersion_V2";
    request.fields = {
        {"id", account.AccountId()},
        {"author", account.NickName()},
        {"platform", ChannelManager::Get().ChannelTag()},
        {"modID", modId},
        {"version", std::to_string(version)},
        {"mapType", std::to_string(project.desc.project_type())},
        {"mapSizeX", std::to_string(project.MapSize().x)},
        {"mapSizeY", std::to_string(project.MapSize().y)},
        {"encryptType", "0"},
        {"title", project.DisplayName()},
        {"desc", project.desc.desc()},
        {"mapVersion", std::to_string(kMapVersion)},
    };
    return request;
}

/// As the backend knows it from now on.
void Describe(Proto_EGM_ModDesc& mod, const MapProjectRecord& project, int version) {
    // Changes the entry in UserModCache itself, so the new version and its state show without
    // asking the backend again. The version has to be the one that NewVersion has sent.
    mod.set_version(version);
    mod.set_state(kUnderReview);
    mod.set_gm_msg("");
    mod.set_authornickname(AccountStore::Get().NickName());
    mod.set_mod_tile(project.DisplayName());
    mod.set_mod_desc(project.desc.desc());
    mod.set_mod_maptype(project.desc.project_type());
    mod.set_mod_mapsize_x(project.MapSize().x);
    mod.set_mod_mapsize_y(project.MapSize().y);
    SetUpdateTime(mod, std::chrono::system_clock::now());
}

}  // namespace

Routine<bool> ModUploadAgent::Upload(Project project, std::string modId) {
    // Stays until the routine ends, across all its waits.
    const BusyCover cover;
    const std::string preview = project->PreviewBytes().value_or("");
    // Checked before packing, as a map without a picture isn't published.
    if (preview.empty()) {
        MessageDialog::ShowLocalized("Manual/Mod/UploadMapNoPreview");
        co_return false;
    }
    const std::string archive = PackForOthers(*project, modId);
    if (archive.empty()) {
        FileTroubles::TellNotSaved();
        co_return false;
    }
    // Counts on from the cached entry: version 4 leads to 5, and both file names carry the 5. The
    // id has to be in UserModCache already.
    const int version = UserModCache::Get().TryGetByModId(modId)->version() + 1;
    const std::string pictureName = fmt::format("Preview_{}_{}.jpeg", modId, version);
    bool isDone = co_await FileUploadTask::Upload(ModPackage::FileName(modId, version), kPackages, archive);
    if (isDone) isDone = co_await FileUploadTask::Upload(pictureName, kPictures, preview);
    // Comes last, so that the backend hears of the version when both of its files are there. After
    // a failed upload it isn't sent.
    if (isDone) isDone = co_await ApiRequest::Run(NewVersion(*project, modId, version));
    // After a failure it is open what the backend has taken in, so the cached entry can't be
    // relied on for the next number.
    if (!isDone) UserModCache::Get().MarkStale();
    // Looked up again, because the cache may have changed while the routine was waiting.
    Proto_EGM_ModDesc* mod = UserModCache::Get().TryGetByModId(modId);
    if (!isDone || !mod) co_return false;
    Describe(*mod, *project, version);
    PublishedCopy::Keep(*mod, archive);
    co_return true;
}

}  // namespace fg
