#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "proto_lua_core.pb.h"
#include "script/LuaEnvSetup.h"
#include "script/ScoreUnitSelector.h"
#include "script/ScriptCommand.h"
#include "script/ScriptCommandQueue.h"

namespace fg {

class ScriptCmd_SendUnit final : public ScriptCommandOf<Proto_CMD_SaveData_Unit_Send> {
  public:
    ScriptManual Manual() const override {
        return {.chineseName = "出兵",
                .arguments = "UNIT, COUNT [, TAG]\nTEAM\n\"Score\", SCORE [, KINDS [, TAG]]",
                .about =
                    "Sends so many units of a kind (300 at most), one group of a team, or whoever can be bought for "
                    "a score: of the kinds 初 (basic), 中 (middle), 高 (high), 辅 (support) and 飞 (flying), with # "
                    "between them. Those that are sent within half a second leave together.",
                .example = R"(CMD("SendUnit", "Goblin_Spear", 8)
CMD("SendUnit", "Score", 40, "初#飞"))"};
    }

    bool Parse(const ScriptArgs& args) override {
        const std::string target = args.Text(0);
        if (target == "Score" || target == "分数") return ParseScore(args);
        if (args.Count() == 1) {
            state_.set_targettype(kTeam);
            state_.set_sendtargetstr(target);
            return !target.empty();
        }
        const std::string* metaID = ActorConfigTable::Get().ResolveMetaID(target);
        if (args.Count() < 2 || args.Count() > 3 || !metaID) return false;
        state_.set_targettype(kUnits);
        state_.set_sendtargetstr(*metaID);
        state_.set_num(std::min(args.Int(1), kMostUnits));
        state_.set_customtag(args.Text(2));
        return state_.num() > 0;
    }

    void Execute() override {
        if (!Queue().SendPlan().HasNoPlan()) Queue().SendUnits(Units());
        Finish();
    }

  private:
    static constexpr int kUnits = 1, kTeam = 2, kScore = 3;
    static constexpr int kMostUnits = 300;

    bool ParseScore(const ScriptArgs& args) {
        state_.set_targettype(kScore);
        state_.set_sendbyscore_score(args.Int(1));
        state_.set_sendbyscore_command(args.Text(2));
        state_.set_customtag(args.Text(3));
        return state_.sendbyscore_score() > 0;
    }

    Proto_Lua_Team_EachGroup Units() const {
        if (state_.targettype() == kScore)
            return ScoreUnitSelector::Buy(state_.sendbyscore_score(), state_.sendbyscore_command(), state_.customtag());
        Proto_Lua_Team_EachGroup group;
        if (state_.targettype() == kTeam) {
            const auto* team = GameFacade::Find<LuaEnvSetup>()->teams.PickRandomGroup(state_.sendtargetstr());
            if (!team) TellMistake(fmt::format("there is no team {}; of units, say how many", state_.sendtargetstr()));
            return team ? *team : group;
        }
        auto& units = *group.add_unitlist();
        units.set_metaid(state_.sendtargetstr());
        units.set_num(state_.num());
        units.set_customtag(state_.customtag());
        return group;
    }
};
REGISTER_KIND(ScriptCommand, ScriptCmd_SendUnit, "SendUnit");

}  // namespace fg
