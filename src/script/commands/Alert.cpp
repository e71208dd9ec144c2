#include "play/session/Mono_GamePlay_GlobalData.h"
#include "proto_lua_core.pb.h"
#include "script/ScriptCommand.h"
#include "script/WaveAlerts.h"

namespace fg {

class ScriptCmd_Alert final : public ScriptCommandOf<Proto_CMD_SaveData_WaveAlert> {
  public:
    ScriptManual Manual() const override {
        return {.chineseName = "预警",
                .arguments = "SECONDS [, ICON, FLIES]",
                .about =
                    "Tells the players that a wave comes in so many seconds, and goes on at once. The icon is "
                    "\"Ground\", \"Fly\", \"Random\", \"Boss\" or a unit.",
                .example = R"(CMD("Alert", 30, "Boss", false))"};
    }

    bool Parse(const ScriptArgs& args) override {
        state_.set_iconkey(WaveAlerts::IconFor(args, 1));
        state_.set_alerttime(static_cast<float>(args.Number(0)));
        state_.set_isflynav(args.Bool(2));
        return (args.Count() == 1 || args.Count() == 3) && state_.alerttime() > 0;
    }

    void Execute() override {
        const float comesAt = Mono_GamePlay_GlobalData::Current()->GameTimeSinceLevelLoad() + state_.alerttime();
        WaveAlerts::Post(Queue(), state_.iconkey(), state_.isflynav(), comesAt, false);
        Finish();
    }
};
REGISTER_KIND(ScriptCommand, ScriptCmd_Alert, "Alert");

}  // namespace fg
