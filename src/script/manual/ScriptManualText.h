#pragma once
#include <string>

#include "core/Common.h"

namespace fg {

/// All that a map's author can call, in the chosen language: assets/manual, filled with what commands and functions
/// tell of themselves. Its pages end with a line "---". In English it is docs/scripts.md.
std::string ScriptManualText();

}  // namespace fg
