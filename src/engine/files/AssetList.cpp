/*
 * Turns a folder search into a protobuf table on disk and the table back into paths. Write cuts
 * each path at its suffix; Read joins the parts again and returns them only when the folders they
 * lie in are older than the list.
 */
#include "engine/files/AssetList.h"

#include <set>

#include "engine/files/Disk.h"
#include "proto_data_res_id.pb.h"

namespace engine {

bool AssetList::Write(const std::filesystem::path& assets, const std::filesystem::path& list) {
    ProtoResInfoRoot table;
    for (const std::string& file : ListFilesBelow(assets, "*")) {
        // The suffix begins at the first dot of the name: "ui/a.tar.gz" gives "a", ".tar.gz" and
        // the path "ui/a". Without a dot it is empty.
        const size_t name = file.rfind('/') + 1, suffix = std::min(file.find('.', name), file.size());
        ProtoEachResInfo& asset = *table.add_normalres();
        asset.set_namewithoutsuffix(file.substr(name, suffix - name));
        asset.set_suffix(file.substr(suffix));
        asset.set_path(file.substr(0, suffix));
    }
    // Safe from power cuts: with half of a list the game would find half of its files.
    return WriteWholeFile(list, table.SerializeAsString(), Safety::Durable);
}

std::optional<std::vector<std::string>> AssetList::Read(const std::filesystem::path& assets,
                                                        const std::filesystem::path& list) {
    std::error_code error;
    // Taken before the content, so that a list replaced in between seems older than it is, not
    // newer.
    const auto listedAt = std::filesystem::last_write_time(list, error);
    const std::optional<std::string> content = error ? std::nullopt : ReadWholeFile(list);
    ProtoResInfoRoot table;
    if (!content || !table.ParseFromString(*content) || !table.normalres_size()) return std::nullopt;
    std::vector<std::string> paths;
    std::set<std::string> folders{""};
    for (const ProtoEachResInfo& asset : table.normalres()) {
        const std::string& path = paths.emplace_back(asset.path() + asset.suffix());
        for (size_t slash = path.find('/'); slash != std::string::npos; slash = path.find('/', slash + 1))
            folders.insert(path.substr(0, slash));
    }
    // A folder's date changes when an entry comes or goes, not when a file is edited. A missing
    // folder yields the smallest date, which would pass the comparison, hence the look at `error`.
    const bool isCurrent = std::ranges::all_of(folders, [&](const std::string& folder) {
        return std::filesystem::last_write_time(assets / folder, error) < listedAt && !error;
    });
    return isCurrent ? std::optional(std::move(paths)) : std::nullopt;
}

}  // namespace engine
