#include "script/runtime/ScriptAnswer.h"

#include "core/scene/GameFacade.h"
#include "script/manual/ScriptAdvice.h"
#include "script/runtime/LuaEnvSetup.h"
#include "world/objects/OSOHost.h"

namespace fg {

bool ScriptAnswer::IsAwaited() const {
    return IsForThing() || GameFacade::Find<LuaEnvSetup>()->GlobalContainer()->HasFunction(function);
}

void ScriptAnswer::Give() const {
    if (function.empty()) return;
    if (!IsAwaited()) {
        LuaEnvSetup::TellMistake(ScriptMistake("NoFunction", function));
    } else if (IsForThing()) {
        asker->Call(function, arguments);
    } else {
        GameFacade::Find<LuaEnvSetup>()->GlobalContainer()->Call(function, arguments);
    }
}

}  // namespace fg
