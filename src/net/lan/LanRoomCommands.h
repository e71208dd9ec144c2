#pragma once
#include "core/Common.h"

namespace fg {

/// For Drive: `state` tells who is in the LAN room, and `room` chooses for the local player.
void AddLanRoomCommands();

}  // namespace fg
