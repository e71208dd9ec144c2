/*
 * Installs a map package by way of a temporary folder. The archive is unpacked and checked there,
 * takes over the saves of a package that is already installed, and then moves to its place, after
 * which its description is written beside it.
 */
#include "services/maps/ModPackage.h"

#include "core/FGLog.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "services/StoragePaths.h"
#include "services/maps/FileEntry.h"

namespace fg {
namespace {

constexpr const char* kTempFolder = "/Temp/Mod";

/// So that no package can pass itself off as another map.
bool HoldsMap(const std::string& folder, const std::string& id) {
    const std::string path = folder + "/" + id + ".desc";
    const std::optional<std::string> bytes = Storage::Get().FileExists(path) ? Storage::Get().Read(path) : std::nullopt;
    Proto_EGM_FileDesc desc;
    if (bytes && ReadMessage(*bytes, desc, path) && desc.type() == FileEntry::kMapProject && desc.guid() == id)
        return true;
    FGLog::LogError("the package of " + id + " holds no such map");
    return false;
}

}  // namespace

bool ModPackage::Install(const std::string& folder) {
    Storage& storage = Storage::Get();
    const std::string package = folder + "/Mod";
    const std::string saves = StoragePaths::kGameSaves;
    // Each step runs only if those before it succeeded. The old saves are copied while the former
    // package still stands, and the .mod file comes last, so it is written only for a package that
    // is in place.
    const bool isInstalled =
        storage.Unpack(archive, kTempFolder) && HoldsMap(kTempFolder, desc.mod_id()) &&
        (!storage.FolderExists(package + saves) || storage.Copy(package + saves, kTempFolder + saves)) &&
        storage.Move(kTempFolder, package) && storage.Write(folder + "/" + desc.mod_id() + ".mod", WriteMessage(desc));
    storage.Delete(kTempFolder);
    return isInstalled;
}

}  // namespace fg
