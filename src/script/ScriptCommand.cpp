#include "script/ScriptCommand.h"

#include <map>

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

}  // namespace fg
