#pragma once
#include <string>

#include "script/ScriptArgs.h"

namespace fg {

/// For the author of an order that makes no sense: what may be meant, and how it goes.
std::string ScriptAdvice(const std::string& command, const ScriptArgs& args);

}  // namespace fg
