#pragma once
#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace fg {

/// How the player of this device comes into the LAN room, while its scene starts: over when they are in the
/// LanRoomPlayerList. Throws SceneStartError when the host can't let them in.
struct LanRoomEnter {
    /// Makes the room, too.
    static Routine<> AsHost();
    static Routine<> AsGuest();
};

}  // namespace fg
