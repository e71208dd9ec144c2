#pragma once
#include <optional>
#include <string>

#include "proto_egm_core.pb.h"

namespace fg {

class OSOHost;

/// The scripts that the author of a map has given it and its objects.
struct EmbedScriptSettings {
    /// Which ones, and when they and the default ones run. A null host is the map.
    static Proto_EGM_EmbedScriptRoot Get(const OSOHost* host);
    /// The script with this id: the map's own copy, or the one in the player's library.
    static std::optional<std::string> Read(const std::string& fileUID);
};

}  // namespace fg
