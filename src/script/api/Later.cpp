#include "core/FGLog.h"
#include "script/ScriptFunction.h"

namespace fg {
namespace {

LuaValue ComeLater(const ScriptArgs&) {
    FGLog::LogWarning("a script asks for fog of war or the endless game, which scripts can't change yet");
    return {};
}

const ScriptFunction kLaterFunctions[] = {
    {"Active_EndlessMode", "", "Comes later.", ComeLater},
    {"MarkMapNotHaveEndlessMod", "", "Comes later.", ComeLater},
    {"Add_MapEye", "NAME, FACTION, X, Z, RANGE", "Comes later.", ComeLater},
    {"Remove_MapEye", "NAME", "Comes later.", ComeLater},
};

}  // namespace
}  // namespace fg
