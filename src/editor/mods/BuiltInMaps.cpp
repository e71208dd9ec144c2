/*
 * Lists, describes and installs the maps that come with the game as assets. A map is a pair of
 * assets named by its ID, a description and a zipped package. Install prepares the package in a
 * temporary folder and moves it into place when it is complete.
 */
#include "editor/mods/BuiltInMaps.h"

#include "data/schema/MessageIO.h"
#include "engine/files/Assets.h"
#include "engine/files/Storage.h"

namespace fg {
namespace {
constexpr const char* kTempFolder = "/Temp/Mod";
constexpr const char* kSavedGames = "/Save/Runtime";
// The ID "Hill" stands for "maps/Hill_Mod" and "maps/Hill_Zip".
const std::string kFolder = "maps/", kDescSuffix = "_Mod", kPackageSuffix = "_Zip";
}  // namespace

std::string BuiltInMaps::DescAsset(const std::string& id) {
    return kFolder + id + kDescSuffix;
}

std::string BuiltInMaps::PackageAsset(const std::string& id) {
    return kFolder + id + kPackageSuffix;
}

std::vector<std::string> BuiltInMaps::List() {
    std::vector<std::string> ids;
    // Cuts off the folder and the suffix: "maps/Hill_Mod" has 13 characters, 13 - 5 - 4 leaves the
    // 4 of "Hill".
    for (const std::string& asset : Assets::List(kFolder, "*" + kDescSuffix))
        ids.push_back(asset.substr(kFolder.size(), asset.size() - kFolder.size() - kDescSuffix.size()));
    return ids;
}

std::optional<Proto_EGM_ModDesc> BuiltInMaps::ReadDesc(const std::string& id) {
    if (!Assets::Exists(DescAsset(id))) return std::nullopt;
    std::optional<std::string> bytes = Assets::Read(DescAsset(id));
    Proto_EGM_ModDesc desc;
    if (!bytes || !ReadMessage(*bytes, desc, DescAsset(id))) return std::nullopt;
    return desc;
}

bool BuiltInMaps::Install(const std::string& id, const std::string& folder) {
    Storage& storage = Storage::Get();
    const std::string package = folder + "/Mod";
    const std::optional<std::string> desc = Assets::Read(DescAsset(id)), zip = Assets::Read(PackageAsset(id));
    // Each step runs only if the one before succeeded. Saved games are copied from the old package
    // before the new one takes its place, and the description comes last, so the new version
    // number isn't written before its package is there.
    const bool isInstalled = desc && zip && storage.Unpack(*zip, kTempFolder) &&
                             (!storage.FolderExists(package + kSavedGames) ||
                              storage.Copy(package + kSavedGames, kTempFolder + std::string(kSavedGames))) &&
                             storage.Move(kTempFolder, package) && storage.Write(folder + "/" + id + ".mod", *desc);
    // After a failure too, or its leftovers would mix with the next package.
    storage.Delete(kTempFolder);
    return isInstalled;
}

}  // namespace fg
