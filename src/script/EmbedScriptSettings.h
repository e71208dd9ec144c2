#pragma once
#include <string>
#include <vector>

#include "proto_egm_core.pb.h"

namespace fg {

class OSOHost;

/// The scripts that the author of a map has given it and its objects.
struct EmbedScriptSettings {
    /// In which games a script runs: a bit each.
    enum RunType : uint32_t { kNever = 0, kNormal = 1, kEndless = 2, kAlways = 3 };

    // Wherever a host is named, null is the map itself.
    /// Which ones, and when they and the default ones run.
    static Proto_EGM_EmbedScriptRoot Get(const OSOHost* host);
    /// Those of the map also decide whether the game's own waves rest for its blocks.
    static void Set(const OSOHost* host, Proto_EGM_EmbedScriptRoot settings);
    /// All that have been given the script of this id.
    static std::vector<OSOHost*> HostsOf(const std::string& script);
    static void Remove(OSOHost* host, const std::string& script);
    static void RemoveEverywhere(const std::string& script);
};

}  // namespace fg
