/*
 * Groups building records by tag and searches a group for a level. It keeps pointers to the
 * records it is given, so those must outlive it.
 */
#include "data/meta/tables/BuildTagCache.h"

#include "core/FGLog.h"

namespace fg {

void BuildTagCache::Add(const IBuildLevelMeta& record) {
    if (record.BuildTag().empty()) {
        FGLog::LogError("Error_46103: {}", record.MetaID());
    } else {
        tagTable_[record.BuildTag()].push_back(&record);
    }
}

const IBuildLevelMeta* BuildTagCache::TryGetByLevel(const std::string& tag, int level) const {
    auto found = tagTable_.find(tag);
    if (found == tagTable_.end()) {
        FGLog::LogError("nothing can be built by the tag {}", tag);
        return nullptr;
    }
    // Levels needn't be stored in order or without gaps; of two equal ones the first added wins.
    for (const IBuildLevelMeta* record : found->second) {
        if (record->Level() == level) return record;
    }
    return nullptr;
}

// Past the highest level this gives null and logs nothing, since the tag itself is known.
const IBuildLevelMeta* BuildTagCache::TryGetNextLevel(const IBuildLevelMeta& record) const {
    return TryGetByLevel(record.BuildTag(), record.Level() + 1);
}

int BuildTagCache::GetMaxLevel(const std::string& tag) const {
    auto found = tagTable_.find(tag);
    int most = 0;
    if (found == tagTable_.end()) return most;
    for (const IBuildLevelMeta* record : found->second) most = std::max(most, record->Level());
    return most;
}

}  // namespace fg
