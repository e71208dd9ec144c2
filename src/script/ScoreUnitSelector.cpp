#include "script/ScoreUnitSelector.h"

#include <map>
#include <set>
#include <sstream>

#include "core/FGToolUtil.h"
#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/records/UnitMeta.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/base/Words.h"

namespace fg {
namespace {

constexpr int kMostUnits = 1000;

struct ScoreCandidate {
    const std::string* metaID = nullptr;
    int price = 0;
};

std::set<int> ReadKinds(const std::string& text) {
    std::set<int> kinds;
    std::istringstream words(text);
    for (std::string word; std::getline(words, word, '#');) {
        int kind = 0;
        if (ReadWord(word, kind, {{"初", 1}, {"中", 2}, {"高", 3}, {"辅", 4}, {"飞", 5}})) kinds.insert(kind);
    }
    return kinds.empty() ? std::set{1, 2, 3, 4, 5} : kinds;
}

std::vector<ScoreCandidate> FindCandidates(const std::set<int>& kinds) {
    std::vector<ScoreCandidate> candidates;
    const auto& properties = *GameFacade::Find<OSOPropertyReader>();
    for (const UnitMeta& unit : ActorConfigTable::Get().Tables().units) {
        const int kind = properties.TryGet(Properties::kLuaGenUnitType, "", unit.metaID).value_or(0);
        const int price = properties.TryGet(Properties::kLuaGenUnityValue, "", unit.metaID).value_or(0);
        if (price > 0 && kinds.contains(kind)) candidates.push_back({&unit.metaID, price});
    }
    return candidates;
}

}  // namespace

Proto_Lua_Team_EachGroup ScoreUnitSelector::Buy(int score, const std::string& kinds, const std::string& customTag) {
    constexpr int kMostTries = 5;  // with units that are too dear
    Proto_Lua_Team_EachGroup group;
    const std::vector<ScoreCandidate> candidates = FindCandidates(ReadKinds(kinds));
    std::map<std::string, Proto_Lua_Team_EachUnit*> bought;
    for (int tries = 0, count = 0; score > 0 && tries < kMostTries && count < kMostUnits && !candidates.empty();) {
        const ScoreCandidate chosen = FGToolUtil::RandomItem(candidates);
        ++tries;
        if (chosen.price > score) continue;
        Proto_Lua_Team_EachUnit*& units = bought[*chosen.metaID];
        if (!units) {
            units = group.add_unitlist();
            units->set_metaid(*chosen.metaID);
            units->set_customtag(customTag);
        }
        units->set_num(units->num() + 1);
        score -= chosen.price;
        tries = 0;
        ++count;
    }
    return group;
}

}  // namespace fg
