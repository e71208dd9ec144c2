#include "script/ScriptCommand.h"

#include <map>

#include "core/scene/GameFacade.h"
#include "script/LuaEnvSetup.h"
#include "world/influence/InfluenceManager.h"

namespace fg {
namespace {

/// Chinese names, and what they stand for.
const std::map<std::string, std::string, std::less<>>& OtherNames() {
    static const auto names = [] {
        std::map<std::string, std::string, std::less<>> made;
        for (const std::string& name : Kinds<ScriptCommand>::Names())
            made[Kinds<ScriptCommand>::Make(name)->Manual().chineseName] = name;
        return made;
    }();
    return names;
}

}  // namespace

std::unique_ptr<ScriptCommand> ScriptCommand::Make(std::string_view name) {
    const auto other = OtherNames().find(name);
    if (other != OtherNames().end()) name = other->second;
    if (!Kinds<ScriptCommand>::Has(name)) return nullptr;
    auto command = Kinds<ScriptCommand>::Make(name);
    command->name_ = name;
    return command;
}

void ScriptCommand::TellMistake(const std::string& what) const {
    const std::string place = IsQueued() ? place_ : "";  // else it is told anyway
    LuaEnvSetup::TellMistake(fmt::format("{}{}: {}", place, name_, what));
}

std::vector<const InfluenceData*> ScriptCommand::FactionsCalled(const std::string& name) const {
    auto found = GameFacade::Find<InfluenceManager>()->ListMatching(name);
    if (found.empty()) TellMistake(fmt::format("there is no faction \"{}\"", name));
    return found;
}

}  // namespace fg
