#include "script/LuaEnvSetup.h"

#include "core/FGLog.h"
#include "data/meta/MetaI18N.h"
#include "engine/ui/text/Texts.h"
#include "script/ScriptFunction.h"
#include "services/maps/RuntimeSaveLoader.h"
#include "ui/framework/popups/WikiDialog.h"

namespace fg {

LuaEnvSetup::LuaEnvSetup() : isNewGame_(RuntimeSaveLoader::IsNewGame()) {
    teams.Start();
    lua.Register("CMD", [this](std::vector<LuaValue> arguments) -> LuaValue {
        if (arguments.empty() || !nowQueue) return {};
        const std::string name = ScriptArgs(arguments).Text(0);
        arguments.erase(arguments.begin());
        nowQueue->Add(name, ScriptArgs(std::move(arguments)));
        return {};
    });
    for (const ScriptFunction* function : ScriptFunction::All()) {
        lua.Register(std::string("LowAPI.") + function->name, [function](const std::vector<LuaValue>& arguments) {
            return function->call(ScriptArgs(arguments));
        });
    }
    lua.Register("require", [this](const std::vector<LuaValue>& arguments) -> LuaValue {
        if (nowQueue) nowQueue->Sandbox().Include(ScriptArgs(arguments).Text(0));
        return {};
    });
    lua.Register("print", [](const std::vector<LuaValue>& arguments) -> LuaValue {
        const ScriptArgs args(arguments);
        std::string text;
        for (size_t i = 0; i < args.Count(); ++i) text += args.Text(i) + "  ";
        FGLog::Log("Lua", text);
        return {};
    });
}

void LuaEnvSetup::Tick() {
    if (!global_) global_ = std::make_unique<HostLuaContainer>(*this, nullptr, isNewGame_);
    global_->Tick();
}

void LuaEnvSetup::TellError(const std::string& call, const LuaError& error) const {
    FGLog::LogError(fmt::format("{}: {}", call, error.what()));
    if (!error.isTimeUp) return;
    FGLog::LogError("加载脚本超时");
    WikiDialog::Show(Texts::Fill(MetaI18N::Translate("Manual/Error/Lua_Timeout"), "#code#", call), WebPage::EGM_Main);
}

}  // namespace fg
