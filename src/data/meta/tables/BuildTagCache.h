#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "data/meta/records/MetaInterfaces.h"

namespace fg {

/// The levels of each building, by the tag that they share.
class BuildTagCache {
  public:
    /// A record without a tag is logged and belongs to nothing.
    void Add(const IBuildLevelMeta& record);

    bool Has(const std::string& tag) const { return tagTable_.count(tag) > 0; }
    /// Null when there is none; an unknown tag is logged.
    const IBuildLevelMeta* TryGetByLevel(const std::string& tag, int level) const;
    const IBuildLevelMeta* TryGetNextLevel(const IBuildLevelMeta& record) const;
    /// 0 for an unknown tag.
    int GetMaxLevel(const std::string& tag) const;

  private:
    std::unordered_map<std::string, std::vector<const IBuildLevelMeta*>> tagTable_;
};

}  // namespace fg
