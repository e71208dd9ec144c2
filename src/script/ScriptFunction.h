#pragma once
#include <vector>

#include "script/ScriptArgs.h"

namespace fg {

/// Something that scripts ask or do at once, as LowAPI.Name(…). Those about one thing stand together in a file in api/:
///
///     const ScriptFunction kGetNowTime{"GetNowTime", "", "The time of the game in seconds.", "…", GetNowTime};
struct ScriptFunction {
    using Call = LuaValue (*)(const ScriptArgs& args);

    ScriptFunction(const char* itsName, const char* itsArguments, const char* itsMeaning, const char* itsExample,
                   Call itsCall);
    /// By their names.
    static std::vector<const ScriptFunction*> All();

    // As the manual for map makers tells it
    const char* const name;
    const char* const arguments;
    const char* const about;
    const char* const example;
    const Call call;
};

/// For functions: false, and the author hears of it, when there is no faction with this id.
bool IsFaction(const std::string& id);

}  // namespace fg
