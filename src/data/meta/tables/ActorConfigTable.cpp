/*
 * Builds one table set from the packed file, or takes a ready one, and then makes the lookups over
 * it. Index lists the records and finds them by the hash of their id; building tags and the
 * derived indexes follow. They hold bare pointers into tables_, so its lists must not grow or move
 * once they are filled.
 */
#include "data/meta/tables/ActorConfigTable.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "core/FGLog.h"
#include "data/meta/tables/ConfigJsonLoader.h"

namespace fg {
namespace {

MetaTableSet ReadPackedTables() {
    MetaTableSet tables;
    tables.LoadFromJson(ConfigJsonLoader::LoadJson(ActorConfigTable::kFile));
    return tables;
}

}  // namespace

ActorConfigTable::ActorConfigTable() : ActorConfigTable(ReadPackedTables()) {}

ActorConfigTable::ActorConfigTable(MetaTableSet tables) : tables_(std::move(tables)) {
    // Has to come first, as the loop below runs over the records_ that it fills.
    Index();
    for (const MetaRecord* record : records_) {
        if (auto level = dynamic_cast<const IBuildLevelMeta*>(record)) {
            derived_.buildTags.Add(*level);
            buildTags_[StringHash(record->metaID)] = &level->BuildTag();
        }
    }
    derived_.groundBosses.Build(tables_.units);
    derived_.heroLevels.Build(tables_.heroLevels);
    derived_.attackTypes.Build(tables_.damageFactors);
}

void ActorConfigTable::Index() {
    const auto add = [this](const auto& list) {
        for (const MetaRecord& record : list) {
            // One index serves all kinds, so a unit and a buff can't share an id. Only hashes are
            // compared: two different ids with the same hash throw as well, and the message then
            // shows both.
            auto [place, isNew] = index_.try_emplace(StringHash(record.metaID), &record);
            if (!isNew) {
                throw std::runtime_error(
                    fmt::format("design tables: '{}' has the id of '{}'", record.metaID, place->second->metaID));
            }
            records_.push_back(&record);
        }
    };
    add(tables_.units);
    add(tables_.buildItems);
    add(tables_.economyBuilds);
    add(tables_.heroes);
    add(tables_.trains);
    add(tables_.envBuilds);
    add(tables_.buffs);
    add(tables_.skills);
    add(tables_.heroLevels);
    add(tables_.goblinBuilds);
}

const std::string* ActorConfigTable::ResolveMetaID(std::string_view id) const {
    if (id.empty()) return nullptr;
    if (auto found = index_.find(StringHash(id)); found != index_.end()) return &found->second->metaID;
    // Aliases are in no index, hence the walk through all records. An id wins over an alias, and
    // of equal aliases the first in the order of Index.
    for (const MetaRecord* record : records_) {
        auto alias = dynamic_cast<const IMetaAlias*>(record);
        if (alias && (alias->AliasID1() == id || alias->AliasID2() == id)) return &record->metaID;
    }
    return nullptr;
}

const std::string& ActorConfigTable::BuildTagOf(std::string_view metaID) const {
    static const std::string kNone;
    auto found = buildTags_.find(StringHash(metaID));
    return found == buildTags_.end() ? kNone : *found->second;
}

void ActorConfigTable::LogMissing(std::string_view metaID, bool isOfOtherKind, const std::type_info& kind) {
    if (isOfOtherKind) {
        FGLog::LogError("Error_40305: {} {}", metaID, kind.name());
    } else {
        FGLog::LogError("Error_77133: {}", metaID);
    }
}

}  // namespace fg
