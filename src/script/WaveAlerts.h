#pragma once
#include <string>
#include <vector>

#include "core/Common.h"

namespace fg {

class ScriptArgs;
class ScriptCommandQueue;

/// What the commands share that announce a wave.
struct WaveAlerts {
    /// How the wave is shown: one of Ground, Fly, Random and Boss, or a unit; on the ground by default.
    static std::string IconFor(const ScriptArgs& args, size_t index);
    /// Tells every faction with players that the wave will march against. Gives the alerts' uids.
    static std::vector<std::string> Post(ScriptCommandQueue& queue, const std::string& icon, bool isFlying,
                                         float comesAt, bool canBeCalled);
};

}  // namespace fg
