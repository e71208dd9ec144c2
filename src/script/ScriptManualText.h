#pragma once
#include <string>

#include "core/Common.h"

namespace fg {

/// docs/scripts.md: all that a map's author can call, as the commands and functions tell it themselves.
std::string ScriptManualText();

}  // namespace fg
