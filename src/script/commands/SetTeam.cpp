#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "proto_lua_core.pb.h"
#include "script/LuaEnvSetup.h"
#include "script/ScriptCommand.h"

namespace fg {

class ScriptCmd_SetTeam final : public ScriptCommandOf<Proto_CMD_SaveData_SetTeam> {
  public:
    ScriptManual Manual() const override {
        return {.chineseName = "设置队伍",
                .arguments = "TEAM, GROUP, UNIT, COUNT",
                .about =
                    "Adds units, 300 at most, to a group of a team, at once. SendUnit with the team's name sends one "
                    "of its groups.",
                .example = R"(CMD("SetTeam", "Raiders", "fast", "Goblin_Pig", 4)
CMD("SetTeam", "Raiders", "strong", "Goblin_Big", 2)
CMD("SendUnit", "Raiders"))"};
    }

    bool Parse(const ScriptArgs& args) override {
        constexpr int kMostUnits = 300;
        const std::string* metaID = ActorConfigTable::Get().ResolveMetaID(args.Text(2));
        if (args.Text(0).empty() || args.Text(1).empty() || !metaID) return false;
        state_.set_teamid(args.Text(0));
        state_.set_groupid(args.Text(1));
        state_.set_metaid(*metaID);
        state_.set_num(args.Int(3));
        return state_.num() > 0 && state_.num() <= kMostUnits;
    }

    void Execute() override {
        auto& teams = GameFacade::Find<LuaEnvSetup>()->teams;
        if (!teams.AddUnit(state_.teamid(), state_.groupid(), state_.metaid(), state_.num()))
            TellMistake("the teams have too many units already");
        Finish();
    }

    bool IsQueued() const override { return false; }
};
REGISTER_KIND(ScriptCommand, ScriptCmd_SetTeam, "SetTeam");

}  // namespace fg
