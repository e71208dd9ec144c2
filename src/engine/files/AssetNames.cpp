#include "engine/files/AssetNames.h"

#include "engine/files/Assets.h"

namespace engine {

AssetNames::AssetNames(std::string_view folder, const std::string& pattern) {
    for (const std::string& path : Assets::List(folder, pattern)) {
        std::string place = path.substr(folder.size() + 1, path.rfind('.') - folder.size() - 1);
        size_t nameAt = place.rfind('/') + 1;
        size_t dot = place.find('.', nameAt);
        if (dot != std::string::npos) {
            std::string id = place.substr(dot + 1);
            if (const auto other = byName_.find(id); other != byName_.end())
                Log::Error("{} and {} have the same id", other->second, path);
            byName_[id] = path;
            place.resize(dot);
        }
        byPlace_[place] = path;
        auto [known, isNew] = byName_.try_emplace(place.substr(nameAt), path);
        if (!isNew) known->second.clear();
    }
}

const std::string* AssetNames::Find(const std::string& name) const {
    if (auto found = byPlace_.find(name); found != byPlace_.end()) return &found->second;
    auto found = byName_.find(name);
    if (found == byName_.end()) return nullptr;
    if (!found->second.empty()) return &found->second;
    Log::Error("several assets are called {}; say in which folder", name);
    return nullptr;
}

}  // namespace engine
