#pragma once
#include <string>

#include "script/manual/ScriptArgs.h"

namespace fg {

// What the authors of scripts are told, in the chosen language

/// The text Mistake/WHAT with `about` in its gap.
std::string ScriptMistake(const std::string& what, const std::string& about = "");
/// The same about a name that nothing of these sorts has (see ScriptValue::Choice), and what may be meant.
std::string AdviceOnName(const std::string& what, const std::string& name, unsigned sorts);
/// Of an order that makes no sense: what may be meant, and how it goes.
std::string ScriptAdvice(const std::string& command, const ScriptArgs& args);

}  // namespace fg
