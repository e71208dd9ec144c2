#include "core/FGLog.h"
#include "proto_lua_core.pb.h"
#include "script/ScriptCommand.h"

namespace fg {

class ScriptCmd_Log final : public ScriptCommandOf<Proto_CMD_SaveData_Log> {
  public:
    ScriptManual Manual() const override {
        return {.chineseName = "输出",
                .arguments = "VALUES …",
                .about = "Writes to the game's log when its turn comes. print does it at once.",
                .example = R"(CMD("Log", "wave", wave))"};
    }

    bool Parse(const ScriptArgs& args) override {
        std::string text;
        for (size_t i = 0; i < args.Count(); ++i) text += args.Text(i) + "  ";
        state_.set_msg(text);
        return true;
    }

    void Execute() override {
        FGLog::Log("Lua", state_.msg());
        Finish();
    }
};
REGISTER_KIND(ScriptCommand, ScriptCmd_Log, "Log");

}  // namespace fg
