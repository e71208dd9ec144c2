#pragma once
#include <string>
#include <typeinfo>

#include "core/Common.h"

namespace fg {

/// As a programmer would write it: "fg::Arrow", "void (int)".
std::string TypeName(const std::type_info& type);

}  // namespace fg
