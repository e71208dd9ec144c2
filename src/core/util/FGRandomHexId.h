#pragma once
#include <string>

#include "core/Common.h"

namespace fg {

class FGRandomHexId {
  public:
    /// An id that no other object, map or player has, on this machine or another: 16 lower-case hexadecimal digits.
    static std::string NewId();
};

}  // namespace fg
