#pragma once
#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace engine {
class NetSession;
}

namespace fg {

/// How the player of this device comes into a game, while its scene starts: over when Mono_GamePlay_GlobalData stands
/// here. Throws SceneStartError when that can't be.
struct GamePlayEnter {
    /// Makes the game, too. Needs a ServerPlayerRegistry.
    static Routine<> AsHost(NetSession& session);
    static Routine<> AsGuest(NetSession& session);
};

}  // namespace fg
