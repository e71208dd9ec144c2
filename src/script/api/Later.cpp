#include "script/LuaEnvSetup.h"
#include "script/ScriptFunction.h"

namespace fg {
namespace {

LuaValue ComeLater(const ScriptArgs&) {
    LuaEnvSetup::TellMistake("the fog of war and the endless game come later, and nothing happens yet");
    return {};
}

const ScriptFunction kLaterFunctions[] = {
    {"Active_EndlessMode", "", "Comes later.", "", ComeLater},
    {"MarkMapNotHaveEndlessMod", "", "Comes later.", "", ComeLater},
    {"Add_MapEye", "NAME, FACTION, X, Z, RANGE", "Comes later.", "", ComeLater},
    {"Remove_MapEye", "NAME", "Comes later.", "", ComeLater},
};

}  // namespace
}  // namespace fg
