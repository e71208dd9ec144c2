#include "services/maps/published/ModPackage.h"

#include "core/FGLog.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "services/StoragePaths.h"
#include "services/maps/FileEntry.h"

namespace fg {
namespace {

constexpr const char* kTempFolder = "/Temp/Mod";
constexpr size_t kLongestDesc = 64 * 1024;
}  // namespace

/// No package can pass itself off as another map.
bool ModPackage::IsWhole(const std::string& folder, const std::string& id) {
    Storage& storage = Storage::Get();
    const std::string path = folder + "/" + id + ".desc";
    const std::optional<std::string> bytes = storage.FileExists(path) ? storage.Read(path) : std::nullopt;
    Proto_EGM_FileDesc desc;
    if (bytes && bytes->size() <= kLongestDesc && ReadMessage(*bytes, desc, path) &&
        desc.type() == FileEntry::kMapProject && desc.guid() == id &&
        storage.IsWholeArchive(folder + StoragePaths::kEditorQuickSave))
        return true;
    FGLog::LogError("the package of " + id + " holds no such map");
    return false;
}

bool ModPackage::Install(const std::string& folder) {
    Storage& storage = Storage::Get();
    const std::string package = folder + "/Mod";
    const std::string saves = StoragePaths::kGameSaves;
    const bool isInstalled =
        storage.Unpack(archive, kTempFolder) && IsWhole(kTempFolder, desc.mod_id()) &&
        storage.Delete(kTempFolder + saves) &&
        (!storage.FolderExists(package + saves) || storage.Copy(package + saves, kTempFolder + saves)) &&
        storage.Move(kTempFolder, package) && storage.Write(folder + "/" + desc.mod_id() + ".mod", WriteMessage(desc));
    storage.Delete(kTempFolder);
    return isInstalled;
}

}  // namespace fg
