#pragma once
#include <string>

#include "core/Common.h"

namespace fg {

class OSOHost;

/// Where the player looks, the sound of this object's end: "Audio_Dead_Env_Dragon" for an Env_Dragon_Fire, which has
/// none of its own. `otherwise` for those whose whole family has none; empty for silence.
void PlayDeathSound(const OSOHost& host, const std::string& otherwise);

}  // namespace fg
