#pragma once
#include <string>

#include "core/Common.h"

namespace fg {

/// All that scripts can do on this map, in the chosen language, as JSON for a page that makes blocks of it. Each form
/// is a block, with a sentence when there is a text Blocks/COMMAND/FORM.
std::string ScriptCatalogue();

}  // namespace fg
