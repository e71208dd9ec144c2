#include "data/meta/objects/NetSpawnTemplates.h"

#include <filesystem>

#include "data/meta/records/MetaInterfaces.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/files/Assets.h"

namespace fg {

std::vector<std::string> NetSpawnTemplates() {
    std::vector<std::string> names;
    for (const MetaRecord* record : ActorConfigTable::Get().Records()) {
        if (dynamic_cast<const IOSOTypeMeta*>(record)) names.push_back(record->MetaID());
    }
    for (const char* folder : {"templates/net", "templates/objects/tracks"}) {
        for (const std::string& path : Assets::List(folder, "*.txt")) {
            const std::string file = std::filesystem::path(path).filename().string();
            names.push_back(file.substr(0, file.find('.')));
        }
    }
    return names;
}

}  // namespace fg
