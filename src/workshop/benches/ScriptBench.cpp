#include "core/Common.h"
#include "engine/lua/Lua.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widget/InputField.h"
#include "script/manual/ScriptArgs.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// Runs a line of Lua for one thing alone, without a map: calls its OnGameStart and shows what it prints.
class ScriptBench final : public Component {
  public:
    void OnStart() override {
        ButtonAt(GetNode(), "Side/Btn_Run").AddListener(this, [this] {
            Widget<Text>(GetNode(), "Side/Said")
                .SetText(LoadEmbedScript(Widget<InputField>(GetNode(), "Side/Script").GetText()));
        });
    }

  private:
    static std::string LoadEmbedScript(const std::string& text) {
        std::string said;
        Lua lua;
        lua.Register("print", [&said](const std::vector<LuaValue>& arguments) {
            const ScriptArgs args(arguments);
            for (size_t i = 0; i < args.Count(); ++i) said += args.Text(i) + "  ";
            said += "\n";
            return LuaValue();
        });
        try {
            const LuaRef file = lua.NewFile();
            lua.Set(file, "OSOName", LuaValue("Workshop"));
            lua.Run(file, text, "Workshop");
            const LuaRef begin = lua.FindFunction(file, "OnGameStart");
            if (!begin) return said + "当前脚本Workshop 没有OnGameStart函数";
            lua.Call(begin);
        } catch (const LuaError& fault) {
            said += fault.what();
        }
        return said;
    }
};
REGISTER_COMPONENT(ScriptBench);

}  // namespace fg
