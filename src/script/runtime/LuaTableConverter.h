#pragma once
#include "core/Common.h"
#include "engine/lua/LuaValue.h"
#include "proto_lua_core.pb.h"

namespace fg {

/// How the variables of scripts are saved.
struct LuaTableConverter {
    static Proto_Lua_SaveData ToMessage(const LuaTable& table);
    static LuaTable FromMessage(const Proto_Lua_SaveData& message);
};

}  // namespace fg
