#pragma once
#include "core/Common.h"

namespace fg {

/// Which objects a host may give to its guests, and how these make their copies: from the object pool. Once the design
/// tables stand, before the program's session is used.
void RegisterSpawnTemplates();

}  // namespace fg
