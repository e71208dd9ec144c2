#pragma once
#include <nlohmann/json.hpp>

#include "core/Common.h"
#include "engine/base/Log.h"

namespace fg {

/// Calls read(key, record) for each record of a list that a server sent. One that `read` throws at is left out, and the
/// rest still counts. Throws when it is no list at all.
template <class Read>
void ForEachRecord(const nlohmann::json& list, Read read) {
    if (!list.is_structured()) throw std::runtime_error("this is no list of records");
    LogLimit limit;
    const LogLimit::Use limited(limit);
    for (const auto& [key, record] : list.items()) Guarded("a record is left out", [&] { read(key, record); });
}

}  // namespace fg
