#include "app/preload/BuiltInContentInstaller.h"

#include "core/FGLog.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "services/StoragePaths.h"
#include "services/maps/BuiltInMaps.h"

namespace fg {
namespace {

/// A description that can't be read, or has lost its package, is no map.
bool IsInstalled(const std::string& id, const std::string& folder) {
    const std::string path = folder + "/" + id + ".mod";
    if (!Storage::Get().FileExists(path) || !Storage::Get().FolderExists(folder + "/Mod")) return false;
    std::optional<std::string> bytes = Storage::Get().Read(path);
    Proto_EGM_ModDesc desc;
    return bytes && ReadMessage(*bytes, desc, path) && desc.mod_id() == id;
}

}  // namespace

Routine<> BuiltInContentInstaller::Run() {
    for (const std::string& id : BuiltInMaps::List()) {
        if (InstallOne(id)) co_await NextFrame();
    }
}

bool BuiltInContentInstaller::InstallOne(const std::string& id) {
    std::optional<Proto_EGM_ModDesc> desc = BuiltInMaps::ReadDesc(id);
    if (!desc) return false;
    const char* root = desc->issinglemaplevel() ? StoragePaths::kSingleMapFolder : StoragePaths::kMarketFolder;
    const std::string folder = root + ("/Map/" + id);
    if (IsInstalled(id, folder)) return false;
    if (BuiltInMaps::Install(id, folder)) return true;
    FGLog::LogError("Error_57256: " + id + " could not be installed");
    return false;
}

}  // namespace fg
