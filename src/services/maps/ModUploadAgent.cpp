/*
 * Publishes a map in stages: it finds or creates the id under which others know it, packs a staged
 * copy, uploads archive and picture, and then announces the new version to the backend. The pairs
 * of local and published ids are kept in a JSON file, while UserModCache holds what is known of
 * the published maps. PublishedAs joins the two, and Upload relies on it to reuse an id. A failure
 * at one stage ends the later ones.
 */
#include "services/maps/ModUploadAgent.h"

#include "engine/files/Entries.h"
#include "engine/files/Storage.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "services/StoragePaths.h"
#include "services/backend/ApiRequest.h"
#include "services/backend/FileUploadTask.h"
#include "services/backend/RemoteTableCache.h"
#include "services/backend/UserModCache.h"
#include "services/maps/MapProjectRecord.h"
#include "ui/framework/popups/MessageDialog.h"

namespace fg {
namespace {

constexpr const char *kStage = "/Temp/Publish", *kArchive = "/Temp/Publish.zip";
constexpr const char *kPackages = "halvex-mod", *kPictures = "halvex-img";  // where the storage service keeps them

/// The ids under which maps were published, by the ids that they have here.
Entries PublishedIds() {
    return Entries("/OutGame/Published.json");
}

/// All of the map but the games that were played on it, as an archive; empty when that fails.
std::string PackForOthers(const MapProjectRecord& project, const std::string& modId) {
    Storage& storage = Storage::Get();
    // The copy takes the published id as its file name and guid, since ModPackage accepts a
    // package only if it holds ID.desc with that same guid.
    MapProjectRecord copy = project;
    copy.folder = kStage;
    copy.name = modId;
    copy.desc.set_guid(modId);
    const std::string stage = kStage, save = StoragePaths::kEditorQuickSave;
    // The order matters: the Save folder goes first, then the editor's quick save is brought back
    // from the original. The description under the local name goes too, and SaveDesc writes the
    // one with the new id.
    const bool isPacked = storage.Copy(project.folder, stage) && storage.Delete(stage + "/Save") &&
                          storage.Copy(project.folder + save, stage + save) &&
                          storage.Delete(stage + "/" + project.name + ".desc") && copy.SaveDesc() &&
                          storage.Pack(stage, kArchive);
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

}  // namespace

const Proto_EGM_ModDesc* ModUploadAgent::PublishedAs(const MapProjectRecord& project) {
    return UserModCache::Get().TryGetByModId(PublishedIds().GetText(project.desc.guid()));
}

// The shared pointer is taken by value, so the map stays alive while the routine is suspended.
Routine<bool> ModUploadAgent::Upload(Project project) {
    const std::string preview = project->PreviewBytes().value_or("");
    if (preview.empty()) {
        MessageDialog::ShowLocalized("Manual/Mod/UploadMapNoPreview");
        co_return false;
    }
    std::string modId;
    if (const Proto_EGM_ModDesc* published = PublishedAs(*project)) modId = published->mod_id();
    if (modId.empty()) modId = co_await UserModCache::Get().CreateNew();
    if (modId.empty()) co_return false;
    // Noted before packing and uploading, so that another try after a failure can find this id
    // instead of creating a second one.
    PublishedIds().SetText(project->desc.guid(), modId);

    const std::string archive = PackForOthers(*project, modId);
    if (archive.empty()) {
        MessageDialog::ShowLocalized("Manual/Toast_SaveError");
        co_return false;
    }
    // After version 4 comes 5, and the files are named Mod_ID_5.mod and Preview_ID_5.jpeg, apart
    // from those of the version before.
    const int version = UserModCache::Get().TryGetByModId(modId)->version() + 1;
    const std::string name = fmt::format("{}_{}", modId, version);
    const std::string packageName = "Mod_" + name + ".mod", pictureName = "Preview_" + name + ".jpeg";
    // The backend is told last, so it hears of a version only when both uploads have succeeded.
    bool isDone = co_await FileUploadTask::Upload(packageName, kPackages, archive);
    if (isDone) isDone = co_await FileUploadTask::Upload(pictureName, kPictures, preview);
    if (isDone) isDone = co_await ApiRequest::Run(NewVersion(*project, modId, version));
    // Looked up afresh, since the cache may have changed during the waits.
    Proto_EGM_ModDesc* mod = UserModCache::Get().TryGetByModId(modId);
    if (isDone && mod) {
        mod->set_version(version);
        mod->set_state(kUnderReview);
        mod->set_gm_msg("");
    }
    co_return isDone;
}

}  // namespace fg
