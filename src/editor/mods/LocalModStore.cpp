/*
 * Keeps the installed maps in memory, by ID, after reading their descriptions from two folders
 * once. Delete and UpdateMod change the disk first and the entry only when that has worked, so
 * both stay in step.
 */
#include "editor/mods/LocalModStore.h"

#include "core/scene/GameFacade.h"
#include "data/schema/MessageIO.h"
#include "editor/mods/BuiltInMaps.h"
#include "engine/files/Storage.h"
#include "services/DescFileIndex.h"
#include "services/StoragePaths.h"

namespace fg {

LocalModStore::LocalModStore() {
    // The order matters when an ID occurs in both folders: emplace keeps the first, so the
    // market's copy wins.
    ScanFolder(StoragePaths::kMarketFolder);
    ScanFolder(StoragePaths::kSingleMapFolder);
}

void LocalModStore::ScanFolder(const std::string& folder) {
    for (const std::string& path : Storage::Get().ListFiles(folder, "*.mod")) {
        LocalModRecord mod;
        std::optional<std::string> bytes = Storage::Get().Read(path);
        if (!bytes || !ReadMessage(*bytes, mod.desc, path) || mod.desc.mod_id().empty()) continue;
        // "a/b/Hill.mod" has its last slash at 3: the folder is "a/b", and the name has 12 - 3 - 1
        // - 4 = 4 characters, "Hill".
        const size_t slash = path.rfind('/');
        mod.folder = path.substr(0, slash);
        mod.name = path.substr(slash + 1, path.size() - slash - 1 - std::string_view(".mod").size());
        mods_.emplace(mod.desc.mod_id(), std::move(mod));
    }
}

const LocalModRecord* LocalModStore::Find(const std::string& id) const {
    auto found = mods_.find(id);
    return found == mods_.end() ? nullptr : &found->second;
}

// The pointers lead into mods_ and hold until their entry is deleted. Maps with the same time stay
// in the order of their IDs, thanks to the stable sort.
std::vector<const LocalModRecord*> LocalModStore::AllMods() const {
    std::vector<const LocalModRecord*> mods;
    for (const auto& [id, mod] : mods_) mods.push_back(&mod);
    std::stable_sort(mods.begin(), mods.end(),
                     [](const auto* a, const auto* b) { return a->UpdateTime() > b->UpdateTime(); });
    return mods;
}

bool LocalModStore::Delete(const std::string& id) {
    auto found = mods_.find(id);
    if (found == mods_.end() || !Storage::Get().Delete(found->second.folder)) return false;
    mods_.erase(found);
    return true;
}

void LocalModStore::UpdateMod(const std::string& id, const Callback<const std::string&>& onDone) {
    auto found = mods_.find(id);
    if (found == mods_.end()) return onDone("Error_54183");
    LocalModRecord& mod = found->second;
    if (!mod.HasNewerVersion()) return onDone("Error_54834");
    if (!BuiltInMaps::Install(id, mod.folder)) return onDone("Error_44535");
    // Changes the entry in place, so pointers from Find stay valid and show the new version. This
    // and the rescan come before onDone, whose listener may look at either.
    if (auto latest = BuiltInMaps::ReadDesc(id)) mod.desc = *latest;
    if (auto* files = GameFacade::Find<DescFileIndex>()) files->RescanFolder(id, mod.folder);
    onDone("");
}

}  // namespace fg
