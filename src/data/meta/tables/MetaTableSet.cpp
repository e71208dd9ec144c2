#include "data/meta/tables/MetaTableSet.h"

#include <nlohmann/json.hpp>

namespace fg {

nlohmann::json MetaTableSet::ToJson() {
    nlohmann::json json = nlohmann::json::object();
    int counter = 0;
    ForEachList([&](const char*, auto& list) {
        nlohmann::json& array = json["a" + std::to_string(counter++)] = nlohmann::json::array();
        for (auto& record : list) array.push_back(record.ToJson());
    });
    return json;
}

void MetaTableSet::LoadFromJson(const nlohmann::json& json) {
    int counter = 0;
    ForEachList([&](const char*, auto& list) {
        auto found = json.find("a" + std::to_string(counter++));
        if (found == json.end()) return;
        for (const nlohmann::json& record : *found) list.emplace_back().LoadFromJson(record);
    });
}

}  // namespace fg
