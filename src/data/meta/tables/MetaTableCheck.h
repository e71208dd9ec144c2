#pragma once
#include <functional>
#include <string>

#include "data/meta/tables/MetaTableReader.h"

namespace fg {

/// What else is there for the records to lean on.
struct MetaSurroundings {
    std::function<bool(const std::string& key)> hasText;
    std::function<bool(const std::string& name)> hasModel;
};

/// Tells which of the names in properties.txt stand for nothing in the tables.
void CheckPropertyTable(MetaTableReader& reader);

/// Adds to the reader's mistakes whatever the game would stumble over: levels that are missing, names without a text or
/// a model, records that name others which don't exist.
void CheckMetaTables(MetaTableReader& reader, const MetaSurroundings& surroundings);

}  // namespace fg
