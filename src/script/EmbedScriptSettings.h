#pragma once
#include "proto_egm_core.pb.h"

namespace fg {

class OSOHost;

/// The scripts that the author of a map has given it and its objects.
struct EmbedScriptSettings {
    /// In which games a script runs: a bit each.
    enum RunType : uint32_t { kNever = 0, kNormal = 1, kEndless = 2, kAlways = 3 };

    /// Which ones, and when they and the default ones run. A null host is the map.
    static Proto_EGM_EmbedScriptRoot Get(const OSOHost* host);
    static void Set(const OSOHost* host, Proto_EGM_EmbedScriptRoot settings);
};

}  // namespace fg
