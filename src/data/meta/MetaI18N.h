#pragma once
#include <span>
#include <string>

#include "core/Common.h"

namespace fg {

/// What players read for the ids of the design tables. The texts stand in assets/texts/names.txt.
class MetaI18N {
  public:
    /// Empty for an unknown term.
    static std::string Translate(const std::string& term);

    /// The record's own, or the one that all levels of the building share. Empty, and logged, when there is neither.
    static std::string GetName(const std::string& metaID);
    static std::string GetDesc(const std::string& metaID);
    /// With its level: "Archer tower Lv.2".
    static std::string GetMetaDisplayName(const std::string& metaID, bool withLevel);
    /// With its level and its owner's name: "Archer tower Lv.2(The Green)"; an empty owner leaves the brackets out.
    static std::string GetObjectDisplayName(const std::string& metaID, bool withLevel, const std::string& owner);
    /// "Building" or "Creature".
    static std::string GetOSOTypeDisplayName(const std::string& metaID);

    /// The first three, and dots for the rest.
    static std::string JoinTags(std::span<const std::string> tags);
};

}  // namespace fg
