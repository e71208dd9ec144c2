#pragma once
#include <string>

#include "core/Common.h"

namespace fg {

class FGStringUtil {
  public:
    /// For texts that C libraries give, which may be null.
    static std::string EmptyIfNull(const char* text) { return text ? text : ""; }
};

}  // namespace fg
