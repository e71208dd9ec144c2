#include "script/ScriptManualText.h"

#include <sstream>

#include "script/ScriptCommand.h"
#include "script/ScriptFunction.h"

namespace fg {
namespace {

constexpr const char* kIntroduction = R"(# Scripts for maps

<!-- Written by the game itself: farrowgate_tables scripts docs/scripts.md -->

A map tells its story in Lua 5.4. Its files lie in `assets/scripts/`: the game's own maps have one by their names, all
others share `Lua_Default_Global_Defence` or `Lua_Default_Global_TD`, and a kind of building or unit has one as
`Lua_Default_` and its name. Scripts run on the host alone; everybody sees what they do.

```lua
function Init()
    CMD("Wait_Alert", 60, "Ground", false)
    CMD("SendUnit", "Goblin_Skinny", 10)
    CMD("Callback", "NextWave", 2)
end
```

Whoever builds a map gives it scripts of their own: in the editor under "Scripts", from any Lua file on their disk. The
map follows that file, so that the next try has what was changed in it. Other scripts belong to a single thing on the map.
What is at fault is told with its name and line while the map is tried.

- `CMD` orders something. What one call of a function orders is done one after the other; those of other calls go on
  beside it. A saved game goes on in the middle of it.
- `LowAPI` has functions that act or answer at once.
- Variables without `local` are saved, with tables of numbers, texts, trues and falses in them. `Share` is a table that
  all scripts of the map, or of one object, have in common.
- A call may take one second, and all scripts together 64 MB. Files, network and clocks can't be reached; texts are
  searched for plain text only and have no methods: `string.sub(text, 1, 3)`.
- `pairs` goes by the order of the keys, and `math.random` is the game's chance: the same game goes the same way.
- `require("shared/Level")` runs another of the game's scripts as if it stood in this one. With this one, a level is a
  short table of its waves: it begins with how, and the campaign's levels are written so.
- What is wrong stands in the log with its file and line, and the game goes on.
)";

constexpr struct {
    const char* call;
    const char* about;
} kCallbacks[] = {
    {"Init(true)", "A new game begins, or the object was built."},
    {"OnLoadFromSave()", "A saved game goes on."},
    {"OnWin(faction)", "The faction has won. When it returns true, the script tells the players itself."},
    {"OnLose(faction)", "The same for a defeat."},
    {"OnObjectDestroyWithCustomTag(tag, info)",
     "Something with a tag has gone. `info` has DeadReason, MetaID, InstanceID, BelongInfluence and "
     "Dynamic_CustomTag."},
    {"HostOnBeaten()", "The script's own object was hit."},
    {"HostOnDead()", "The script's own object was destroyed."},
    {"HostOnEvent(code)", "The command Event was meant for the script's own object."},
};

/// Each form of the arguments in a line of its own.
void WriteForms(std::ostream& out, const std::string& name, const char* forms) {
    std::istringstream lines(forms);
    for (std::string form; std::getline(lines, form);) out << name << ", " << form << ")\n";
}

}  // namespace

std::string ScriptManualText() {
    std::ostringstream out;
    out << kIntroduction << "\n## Functions that the game calls\n\n";
    for (const auto& callback : kCallbacks) out << "- `" << callback.call << "`: " << callback.about << "\n";
    out << "\n## Commands\n";
    for (const std::string& name : Kinds<ScriptCommand>::Names()) {
        const ScriptManual manual = ScriptCommand::Make(name)->Manual();
        out << "\n### " << name << " (" << manual.chineseName << ")\n\n```\n";
        WriteForms(out, "CMD(\"" + name + "\"", manual.arguments);
        out << "```\n" << manual.about << "\n```lua\n" << manual.example << "\n```\n";
    }
    out << "\n## LowAPI\n\n";
    for (const ScriptFunction* function : ScriptFunction::All())
        out << "- `LowAPI." << function->name << "(" << function->arguments << ")`: " << function->about << "\n";
    return out.str();
}

}  // namespace fg
