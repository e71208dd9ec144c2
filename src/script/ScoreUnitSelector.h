#pragma once
#include <string>

#include "proto_lua_core.pb.h"

namespace fg {

/// Buys units for a score, whoever chance brings, until it is spent.
struct ScoreUnitSelector {
    /// Of the kinds named in `kinds`, with "#" between them; of all when none is.
    static Proto_Lua_Team_EachGroup Buy(int score, const std::string& kinds, const std::string& customTag);
};

}  // namespace fg
