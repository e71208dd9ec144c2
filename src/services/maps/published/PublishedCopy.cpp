/*
 * Keeps an installed copy of what the player has published, in a folder for each mod id, and finds
 * it again as long as its version is still the published one. Keep goes through
 * ModPackage::Install, so the layout and the checks are those of a downloaded map.
 */
#include "services/maps/published/PublishedCopy.h"

#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "services/StoragePaths.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/published/ModPackage.h"

namespace fg {
namespace {

std::string FolderOf(const std::string& modId) {
    return StoragePaths::kSelfModFolder + ("/" + modId);
}

}  // namespace

void PublishedCopy::Keep(const Proto_EGM_ModDesc& desc, std::string archive) {
    // The result isn't passed on. When the installation fails, Find sees a missing or older
    // description and returns null.
    ModPackage{desc, std::move(archive)}.Install(FolderOf(desc.mod_id()));
}

void PublishedCopy::Delete(const std::string& modId) {
    Storage::Get().Delete(FolderOf(modId));
}

std::shared_ptr<const MapProjectRecord> PublishedCopy::Find(const Proto_EGM_ModDesc& desc) {
    const std::string& id = desc.mod_id();
    const std::string package = FolderOf(id) + "/Mod", path = FolderOf(id) + "/" + id + ".mod";
    const std::string bytes = Storage::Get().FileExists(path) ? Storage::Get().Read(path).value_or("") : "";
    Proto_EGM_ModDesc kept;
    // The version is compared with that of `desc`: a kept 4 doesn't count when 5 is published. The
    // package itself is checked last, as that takes the most reading.
    const bool isThere = !bytes.empty() && ReadMessage(bytes, kept, path) && kept.version() == desc.version() &&
                         ModPackage::IsWhole(package, id);
    if (!isThere) return nullptr;
    return std::dynamic_pointer_cast<MapProjectRecord>(
        DescFileIndex::Read(package + "/" + id + ".desc", StorageArea::Mod));
}

}  // namespace fg
