/*
 * Lists a folder once and fills two maps, one by place and one by bare name; a lookup tries the
 * place first.
 */
#include "engine/files/AssetNames.h"

#include "engine/files/Assets.h"

namespace engine {

AssetNames::AssetNames(std::string_view folder, const std::string& pattern) {
    for (const std::string& path : Assets::List(folder, pattern)) {
        // For "templates" and "templates/ui/Confirm.txt" this takes 20 - 9 - 1 = 10 characters
        // from position 10: "ui/Confirm".
        const std::string place = path.substr(folder.size() + 1, path.rfind('.') - folder.size() - 1);
        byPlace_[place] = path;
        auto [known, isNew] = byName_.try_emplace(place.substr(place.rfind('/') + 1), path);
        // The emptied entry stays, so that a third file of this name collides as well.
        if (!isNew) known->second.clear();
    }
}

const std::string* AssetNames::Find(const std::string& name) const {
    // A file directly in the folder is found here by its bare name, even when files further down
    // share it.
    if (auto found = byPlace_.find(name); found != byPlace_.end()) return &found->second;
    auto found = byName_.find(name);
    if (found == byName_.end()) return nullptr;
    if (!found->second.empty()) return &found->second;
    Log::Error("several assets are called {}; say in which folder", name);
    return nullptr;
}

}  // namespace engine
