#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/Ref.h"
#include "proto_lua_core.pb.h"

namespace fg {

/// Groups of units that scripts have put together, from which they take one when a wave is due.
class ScriptTeamStore : public Trackable {
  public:
    /// Server: reads what was saved, and is saved with the game from now on.
    void Start();

    // References hold until the next one is made.
    Proto_Lua_Team_Root& GetOrCreateTeam(const std::string& teamID);
    static Proto_Lua_Team_EachGroup& GetOrCreateGroup(Proto_Lua_Team_Root& team, const std::string& groupID);
    /// For the script with this id. False when there are too many already.
    bool AddUnit(const std::string& teamID, const std::string& groupID, const std::string& metaID, int num,
                 const std::string& script);
    /// What this script has added.
    void Forget(const std::string& script);

    /// Null when there is no such team, or it has no groups.
    const Proto_Lua_Team_EachGroup* PickRandomGroup(const std::string& teamID) const;

  private:
    Proto_Lua_Team_SaveData ToMessage() const { return root_; }

    Proto_Lua_Team_SaveData root_;
    int addedCount_ = 0;  // since the game or one of its scripts was begun
};

}  // namespace fg
