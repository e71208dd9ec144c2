#pragma once
#include <string>

#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace fg {

/// What the backend counts of published maps, by the names of its table: "CountLikeMap", "AuthorKillPass". In the
/// background: nobody waits for it, and the player hears nothing when it fails. False then.
struct MapStatsRequest {
    static Routine<bool> SendAsPlayer(std::string modId, std::string key);
    static Routine<bool> SendAsAuthor(std::string modId, std::string key);
};

}  // namespace fg
