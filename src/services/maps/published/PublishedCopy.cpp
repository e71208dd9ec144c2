#include "services/maps/published/PublishedCopy.h"

#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "services/StoragePaths.h"
#include "services/backend/ApiRequest.h"
#include "services/backend/BackendPostRunner.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/published/ModPackage.h"

namespace fg {
namespace {

std::string FolderOf(const std::string& modId) {
    return StoragePaths::kSelfModFolder + ("/" + modId);
}

bool HasVersion(const Proto_EGM_ModDesc& desc) {
    const std::string path = FolderOf(desc.mod_id()) + "/" + desc.mod_id() + ".mod";
    const std::string bytes = Storage::Get().FileExists(path) ? Storage::Get().Read(path).value_or("") : "";
    Proto_EGM_ModDesc kept;
    return !bytes.empty() && ReadMessage(bytes, kept, path) && kept.version() == desc.version() &&
           ModPackage::IsWhole(FolderOf(desc.mod_id()) + "/Mod", desc.mod_id());
}

Routine<> Download(Proto_EGM_ModDesc desc) {
    std::string archive = co_await ModFileFetch(ModPackage::FileName(desc.mod_id(), desc.version()));
    const std::string folder = FolderOf(desc.mod_id());
    if (!ModPackage{std::move(desc), std::move(archive)}.Install(folder))
        throw std::runtime_error("the published map can't be unpacked");
}

}  // namespace

void PublishedCopy::Keep(const Proto_EGM_ModDesc& desc, std::string archive) {
    ModPackage{desc, std::move(archive)}.Install(FolderOf(desc.mod_id()));
}

void PublishedCopy::Delete(const std::string& modId) {
    Storage::Get().Delete(FolderOf(modId));
}

Routine<std::shared_ptr<const MapProjectRecord>> PublishedCopy::Get(Proto_EGM_ModDesc desc) {
    bool isThere = HasVersion(desc);
    if (!isThere) isThere = co_await TryOnline(Download(desc), false, "Error_55756");
    if (!isThere) co_return nullptr;
    const std::string path = FolderOf(desc.mod_id()) + "/Mod/" + desc.mod_id() + ".desc";
    co_return std::dynamic_pointer_cast<MapProjectRecord>(DescFileIndex::Read(path, StorageArea::Mod));
}

}  // namespace fg
