#pragma once
#include <cstdlib>
#include <string>

#include "engine/TempFolder.h"

namespace fg {

/// While it lives, programs that start have the scripts of the test in place of the game's own; what those share stays.
class ScriptedAssets {
  public:
    ScriptedAssets();
    ~ScriptedAssets() { unsetenv("FARROWGATE_ASSETS"); }
    ScriptedAssets(const ScriptedAssets&) = delete;
    ScriptedAssets& operator=(const ScriptedAssets&) = delete;

    /// For a map, by its id, or for all objects of a kind: "Lua_Default_House".
    void Script(const std::string& name, const std::string& text) { assets_.Write("scripts/" + name + ".lua", text); }

  private:
    engine::TempFolder assets_;
};

}  // namespace fg
