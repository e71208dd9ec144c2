#pragma once
#include <string>

#include "core/Common.h"

namespace fg {

/// The ten words under which the design tables are packed. They keep players from stumbling over what is to come, no
/// more; a build chooses its own with the CMake setting FARROWGATE_PASSWORDS.
class FGResPasswordTable {
  public:
    static constexpr int kDesignTables = 3;

    /// From 0; the first one for a number that has none.
    static const std::string& Get(int index);
};

}  // namespace fg
