#pragma once
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <utility>

#include "data/meta/records/MetaInterfaces.h"
#include "data/meta/tables/MetaPropertyReader.h"

namespace fg {

/// A line of the design tables. Packed it is a JSON object whose members are numbered: the first field that Serialize
/// visits is "a0".
class MetaRecord : public virtual IMetaRecord {
  public:
    std::string metaID;

    const std::string& MetaID() const final { return metaID; }

    virtual void Serialize(MetaPropertyReader& reader) = 0;

    nlohmann::json ToJson();
    /// What the object lacks becomes 0, false or empty.
    void LoadFromJson(const nlohmann::json& json);
};

/// "3-6" and "6-3" are from 3 to 6, "5" is from 5 to 5.
std::optional<std::pair<float, float>> ReadMetaRange(const std::string& text);
/// What is no range is logged with `complaint` and the record's id, and reads as 1.
std::pair<float, float> ParseMetaRange(const std::string& text, const char* complaint, const std::string& metaID);

}  // namespace fg
