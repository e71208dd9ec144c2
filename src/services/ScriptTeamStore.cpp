#include "services/ScriptTeamStore.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "services/maps/saves/SaveCoordinator.h"

namespace fg {

void ScriptTeamStore::Start() {
    constexpr const char* kFile = "LuaSave/Core/TeamInfo.save";
    SaveCoordinator::Get().ReadState(kFile, root_);
    SaveCoordinator::Get().Keep(kFile, this, &ScriptTeamStore::ToMessage);
}

Proto_Lua_Team_Root& ScriptTeamStore::GetOrCreateTeam(const std::string& teamID) {
    for (Proto_Lua_Team_Root& team : *root_.mutable_teamlist()) {
        if (team.teamid() == teamID) return team;
    }
    Proto_Lua_Team_Root& team = *root_.add_teamlist();
    team.set_teamid(teamID);
    return team;
}

Proto_Lua_Team_EachGroup& ScriptTeamStore::GetOrCreateGroup(Proto_Lua_Team_Root& team, const std::string& groupID) {
    for (Proto_Lua_Team_EachGroup& group : *team.mutable_grouplist()) {
        if (group.groupid() == groupID) return group;
    }
    Proto_Lua_Team_EachGroup& group = *team.add_grouplist();
    group.set_groupid(groupID);
    return group;
}

bool ScriptTeamStore::AddUnit(const std::string& teamID, const std::string& groupID, const std::string& metaID, int num,
                              const std::string& script) {
    constexpr int kMost = 5000;
    if (++addedCount_ > kMost) return false;
    Proto_Lua_Team_EachUnit& unit = *GetOrCreateGroup(GetOrCreateTeam(teamID), groupID).add_unitlist();
    unit.set_metaid(metaID);
    unit.set_num(num);
    unit.set_script(script);
    return true;
}

void ScriptTeamStore::Forget(const std::string& script) {
    const auto isItsOwn = [&](const Proto_Lua_Team_EachUnit& unit) { return unit.script() == script; };
    const auto isEmpty = [](const Proto_Lua_Team_EachGroup& group) { return group.unitlist().empty(); };
    for (Proto_Lua_Team_Root& team : *root_.mutable_teamlist()) {
        auto& groups = *team.mutable_grouplist();
        for (Proto_Lua_Team_EachGroup& group : groups) {
            auto& units = *group.mutable_unitlist();
            units.erase(std::remove_if(units.begin(), units.end(), isItsOwn), units.end());
        }
        groups.erase(std::remove_if(groups.begin(), groups.end(), isEmpty), groups.end());
    }
    addedCount_ = 0;
}

const Proto_Lua_Team_EachGroup* ScriptTeamStore::PickRandomGroup(const std::string& teamID) const {
    for (const Proto_Lua_Team_Root& team : root_.teamlist()) {
        if (team.teamid() == teamID && !team.grouplist().empty())
            return &team.grouplist(Random::Get().Index(team.grouplist_size()));
    }
    return nullptr;
}

}  // namespace fg
