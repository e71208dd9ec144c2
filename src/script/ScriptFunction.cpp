#include "script/ScriptFunction.h"

#include <algorithm>
#include <string_view>

#include "core/scene/GameFacade.h"
#include "script/LuaEnvSetup.h"
#include "world/influence/InfluenceManager.h"

namespace fg {
namespace {

std::vector<const ScriptFunction*>& Registered() {
    static std::vector<const ScriptFunction*> functions;
    return functions;
}

}  // namespace

ScriptFunction::ScriptFunction(const char* itsName, const char* itsArguments, const char* itsMeaning,
                               const char* itsExample, Call itsCall)
    : name(itsName), arguments(itsArguments), about(itsMeaning), example(itsExample), call(itsCall) {
    Registered().push_back(this);
}

bool IsFaction(const std::string& id) {
    const bool isKnown = GameFacade::Find<InfluenceManager>()->Find(id) != nullptr;
    if (!isKnown) LuaEnvSetup::TellMistake(fmt::format("there is no faction \"{}\"", id));
    return isKnown;
}

std::vector<const ScriptFunction*> ScriptFunction::All() {
    std::vector<const ScriptFunction*> functions = Registered();
    std::sort(functions.begin(), functions.end(),
              [](const auto* a, const auto* b) { return std::string_view(a->name) < b->name; });
    return functions;
}

}  // namespace fg
