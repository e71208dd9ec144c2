#pragma once
#include <string>
#include <vector>

#include "core/Common.h"

namespace fg {

/// The object templates that a host may create on its guests' machines: everything in the design tables that can stand
/// on a map, and the files in assets/templates/net and objects/tracks.
std::vector<std::string> NetSpawnTemplates();

}  // namespace fg
