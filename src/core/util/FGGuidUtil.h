#pragma once
#include <string>

#include "core/Common.h"
#include "engine/os/Hash.h"

namespace fg {

class FGGuidUtil {
  public:
    /// 32 lower-case hexadecimal digits that nobody else has.
    static std::string NewGuidText() { return NewGuid(); }
};

}  // namespace fg
