#pragma once
#include "proto_egm_core.pb.h"

namespace fg {

class OSOHost;

/// The scripts that the author of a map has given it and its objects.
struct EmbedScriptSettings {
    /// Which ones, and when they and the default ones run. A null host is the map.
    static Proto_EGM_EmbedScriptRoot Get(const OSOHost* host);
    static void Set(const OSOHost* host, Proto_EGM_EmbedScriptRoot settings);
};

}  // namespace fg
