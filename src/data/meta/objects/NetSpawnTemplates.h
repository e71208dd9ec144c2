#pragma once
#include <array>
#include <string_view>

#include "core/Common.h"

namespace fg {

/// The object templates that a host may create on its guests' machines. Both sides must have them in the same order.
extern const std::array<std::string_view, 200> kNetSpawnTemplates;

}  // namespace fg
