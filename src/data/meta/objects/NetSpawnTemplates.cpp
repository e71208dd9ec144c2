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
        for (const std::string& path : Assets::List(folder, "*.txt"))
            names.push_back(std::filesystem::path(path).stem().string());
    }
    return names;
}

}  // namespace fg
