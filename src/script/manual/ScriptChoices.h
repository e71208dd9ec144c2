#pragma once
#include <string>
#include <vector>

#include "script/manual/ScriptValue.h"

namespace fg {

/// Something that scripts can name on this map.
struct ScriptChoice {
    std::string name;  ///< as players read it
    std::string id;    ///< as scripts write it

    /// Those of one sort. Units and buildings are those that map makers are offered, and trains, each once: of levels
    /// and of ways to go, the first one stands for all. Without a map there are the sides of a new one and no marks.
    /// Functions are known to whoever writes the script.
    static std::vector<ScriptChoice> ListAll(ScriptValue::Choice sort);
};

}  // namespace fg
