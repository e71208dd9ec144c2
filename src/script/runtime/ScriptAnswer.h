#pragma once
#include <string>
#include <vector>

#include "script/runtime/LuaSandbox.h"

namespace fg {

/// A function that a script wants to be called when the player has done something. Of a thing's script it is its own;
/// else all scripts of the map that have it get the call.
struct ScriptAnswer {
    Ref<LuaSandbox> asker;
    std::string function;
    std::vector<LuaValue> arguments;

    /// False when whoever had that function has gone.
    bool IsAwaited() const;
    void Give() const;

  private:
    bool IsForThing() const { return asker && asker->Host() && asker->HasFunction(function); }
};

}  // namespace fg
