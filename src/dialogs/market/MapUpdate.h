#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/Callback.h"

namespace fg {

/// Brings an installed map up to date, wherever one is chosen.
struct MapUpdate {
    /// False when the latest version is installed, or nobody knows of another.
    static bool IsOffered(const std::string& mapId);
    /// Asks first, and says how it went; `onDone` is called only when it went well.
    static void Ask(const std::string& mapId, Callback<> onDone);
    /// Why a map could not be installed: the disk, or else the net with this code.
    static void TellFailure(const std::string& error);
};

}  // namespace fg
