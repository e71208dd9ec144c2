/*
 * Keeps a map from ids to installed maps in step with the .mod files on the disk. The constructor
 * scans the market's folder and that of the game's own maps; later an installation ends in
 * Refresh, which reads the one folder again and lets DescFileIndex do the same. Download and
 * UpdateMod share the Install routine for what comes from the network, while built-in maps are
 * installed at once, without a routine.
 */
#include "services/maps/published/LocalModStore.h"

#include "core/FGLog.h"
#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "services/AccountStore.h"
#include "services/FromElsewhere.h"
#include "services/StoragePaths.h"
#include "services/backend/BackendPostRunner.h"
#include "services/maps/BuiltInMaps.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/published/ModPackage.h"
#include "ui/popups/BusyCover.h"

namespace fg {

LocalModStore::LocalModStore() {
    // The market comes first: emplace keeps an entry that is already there, so its map wins when
    // both folders hold the same id.
    ScanFolder(StoragePaths::kMarketFolder);
    ScanFolder(StoragePaths::kSingleMapFolder);
}

void LocalModStore::ScanFolder(const std::string& folder) {
    for (const std::string& path : Storage::Get().ListFiles(folder, "*.mod")) {
        LocalModRecord mod;
        std::optional<std::string> bytes = Storage::Get().Read(path);
        // The id is the key of mods_, so a description without one is treated like an unreadable
        // one: it is set aside and the scan goes on.
        if (!bytes || !ReadMessage(*bytes, mod.desc, path) || mod.desc.mod_id().empty()) {
            Storage::Get().KeepAside(path);
            continue;
        }
        const size_t slash = path.rfind('/');
        mod.folder = path.substr(0, slash);
        // From "a/b/7.mod" the slash is at 3, the folder is "a/b", and 9 - 3 - 1 - 4 = 1 character
        // is left for the name "7".
        mod.name = path.substr(slash + 1, path.size() - slash - 1 - std::string_view(".mod").size());
        mods_.emplace(mod.desc.mod_id(), std::move(mod));
    }
}

const LocalModRecord* LocalModStore::Find(const std::string& id) const {
    // The pointer holds until the entry is erased, which Delete and Refresh do.
    auto found = mods_.find(id);
    return found == mods_.end() ? nullptr : &found->second;
}

std::string LocalModStore::AuthorOf(const MapProjectRecord& project) const {
    const bool isOwn = project.area == StorageArea::WorkSpace || project.area == StorageArea::Mod;
    if (isOwn) return AccountStore::Get().NickName();
    // The guid of an installed package equals its mod id, as ModPackage::IsWhole demands, so it
    // can serve as the key here.
    const LocalModRecord* mod = Find(project.desc.guid());
    if (mod && mod->desc.islocal()) return "Farrowgate";
    return FGCommonUtil::NameOrAnonymous(mod ? mod->desc.authornickname() : "");
}

bool LocalModStore::Delete(const std::string& id) {
    auto found = mods_.find(id);
    // The disk goes first: when the folder can't be deleted, the entry stays and the map is still
    // listed.
    if (found == mods_.end() || !Storage::Get().Delete(found->second.folder)) return false;
    mods_.erase(found);
    return true;
}

void LocalModStore::UpdateMod(const std::string& id, const Done& onDone) {
    const LocalModRecord* mod = Find(id);
    if (!mod) return onDone("Error_54183");
    if (!mod->HasNewerVersion()) return onDone("Error_54834");
    // A copy, because Refresh erases the record to which `mod` points.
    const std::string folder = mod->folder;
    if (!mod->desc.islocal()) {
        // HasNewerVersion was true, so LatestDesc has a value here.
        StartRoutine(this, Install(*mod->LatestDesc(), folder, onDone));
        return;
    }
    if (!BuiltInMaps::Install(id, folder)) return onDone("Error_44535");
    Refresh(id, folder);
    onDone("");
}

void LocalModStore::Download(const Proto_EGM_ModDesc& desc, const Done& onDone) {
    const auto* files = GameFacade::Find<DescFileIndex>();
    const auto sameId = files ? files->Find(desc.mod_id()) : nullptr;
    // The id becomes part of a path, so it is checked first. An id that already belongs to a file
    // outside the market is refused too.
    if (!IsSafeId(desc.mod_id()) || (sameId && sameId->area != StorageArea::Market)) {
        FGLog::LogError("Error_58351");
        return onDone("Error_58351");
    }
    StartRoutine(this, Install(desc, StoragePaths::kMarketFolder + ("/Map/" + desc.mod_id()), onDone));
}

// Takes its arguments by value, as the routine goes on after its caller has returned.
Routine<> LocalModStore::Install(Proto_EGM_ModDesc desc, std::string folder, Done onDone) {
    std::string problem;
    {
        // Lives in a block of its own, so that the cover is gone before onDone runs.
        const BusyCover cover;
        try {
            std::string archive = co_await ModFileFetch(ModPackage::FileName(desc.mod_id(), desc.version()));
            SetUpdateTime(desc, std::chrono::system_clock::now());
            // Copied before desc is moved into the package, since Refresh still needs it.
            const std::string id = desc.mod_id();
            if (ModPackage{std::move(desc), std::move(archive)}.Install(folder)) {
                Refresh(id, folder);
            } else {
                problem = "Error_53084";
            }
        } catch (const NetworkRequestException& error) {
            problem = std::to_string(error.DisplayCode());
        }
    }
    onDone(problem);
}

void LocalModStore::Refresh(const std::string& id, const std::string& folder) {
    // Without this the scan would keep the old record, because emplace doesn't replace.
    mods_.erase(id);
    ScanFolder(folder);
    if (auto* files = GameFacade::Find<DescFileIndex>()) files->RescanFolder(id, folder);
}

}  // namespace fg
