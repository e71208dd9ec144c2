/*
 * Finds the maps packed with the game as pairs of assets that share an id: a description ending in
 * _Mod and a package ending in _Zip. List goes by the descriptions alone, while Install needs both
 * and hands them to ModPackage.
 */
#include "services/maps/BuiltInMaps.h"

#include "data/schema/MessageIO.h"
#include "engine/files/Assets.h"
#include "services/maps/published/ModPackage.h"

namespace fg {
namespace {
const std::string kFolder = "maps/", kDescSuffix = "_Mod", kPackageSuffix = "_Zip";
}  // namespace

std::string BuiltInMaps::DescAsset(const std::string& id) {
    return kFolder + id + kDescSuffix;
}

std::string BuiltInMaps::PackageAsset(const std::string& id) {
    return kFolder + id + kPackageSuffix;
}

// Cuts the folder and the suffix off: "maps/abc_Mod" has 12 letters, and 12 - 5 - 4 leaves the 3
// of "abc".
std::vector<std::string> BuiltInMaps::List() {
    std::vector<std::string> ids;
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
    std::optional<Proto_EGM_ModDesc> desc = ReadDesc(id);
    std::optional<std::string> archive = Assets::Read(PackageAsset(id));
    // The checks come first, so that neither optional is opened while empty; a missing half gives
    // false before anything is installed.
    return desc && archive && ModPackage{std::move(*desc), std::move(*archive)}.Install(folder);
}

}  // namespace fg
