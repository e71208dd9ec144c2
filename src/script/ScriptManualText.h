#pragma once
#include <string>
#include <vector>

#include "core/Common.h"

namespace fg {

/// docs/scripts.md: all that a map's author can call, as the commands and functions tell it themselves, and the names
/// of all things in the chosen language.
std::string ScriptManualText();
/// The functions of scripts that the game calls by itself.
std::vector<std::string> ScriptCallbackNames();

}  // namespace fg
