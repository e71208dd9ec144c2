#include "app/preload/BuiltInContentInstaller.h"

#include "core/FGLog.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "services/StoragePaths.h"
#include "services/maps/BuiltInMaps.h"
#include "services/maps/published/ModPackage.h"

namespace fg {
namespace {

std::string FolderOf(const Proto_EGM_ModDesc& desc) {
    const char* root = desc.issinglemaplevel() ? StoragePaths::kSingleMapFolder : StoragePaths::kMarketFolder;
    return root + ("/Map/" + desc.mod_id());
}

/// A level's script comes with this program and needs the land for which it was written, so an older map won't do.
bool IsUpToDate(const Proto_EGM_ModDesc& installed, const Proto_EGM_ModDesc& shipped) {
    return !shipped.issinglemaplevel() || installed.version() >= shipped.version();
}

/// A description that can't be read, or has lost its package, is no map.
bool IsInstalled(const Proto_EGM_ModDesc& shipped) {
    const std::string folder = FolderOf(shipped), path = folder + "/" + shipped.mod_id() + ".mod";
    if (!Storage::Get().FileExists(path)) return false;
    std::optional<std::string> bytes = Storage::Get().Read(path);
    Proto_EGM_ModDesc desc;
    return bytes && ReadMessage(*bytes, desc, path) && desc.mod_id() == shipped.mod_id() && IsUpToDate(desc, shipped) &&
           ModPackage::IsWhole(folder + "/Mod", shipped.mod_id());
}

}  // namespace

Routine<bool> BuiltInContentInstaller::Run() {
    bool areAllThere = true;
    for (const std::string& id : BuiltInMaps::List()) {
        const std::optional<Proto_EGM_ModDesc> desc = BuiltInMaps::ReadDesc(id);
        if (desc && IsInstalled(*desc)) continue;
        if (!InstallOne(id)) areAllThere = false;
        co_await NextFrame();
    }
    co_return areAllThere;
}

bool BuiltInContentInstaller::InstallOne(const std::string& id) {
    std::optional<Proto_EGM_ModDesc> desc = BuiltInMaps::ReadDesc(id);
    if (!desc || IsInstalled(*desc)) return false;
    if (BuiltInMaps::Install(id, FolderOf(*desc))) return true;
    FGLog::LogError("Error_57256: " + id + " could not be installed");
    return false;
}

}  // namespace fg
