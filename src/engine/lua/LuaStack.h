#pragma once
#include <lua.hpp>

#include "engine/lua/LuaValue.h"

namespace engine {

/// Values between C++ and Lua's stack. None of it runs a script, or raises one of Lua's errors while there is memory.
struct LuaStack {
    static void Push(lua_State* state, const LuaValue& value);
    /// Whoever reads it gets a copy: texts beyond 16 MB in all, and tables beyond 200,000 entries, come out as nothing.
    static LuaValue Read(lua_State* state, int index);
    /// The first ones on the stack, which share these limits.
    static std::vector<LuaValue> ReadFirst(lua_State* state, int count);
    /// Texts and numbers come before everything else, each in their order.
    static void SortKeys(lua_State* state, int keys, int count);
    /// A list of the table's keys in their order, and how many there are.
    static int PushKeys(lua_State* state, int table);
    /// See Lua::Merge; the table lies on top.
    static void Merge(lua_State* state, const LuaTable& entries);

  private:
    static void DropOtherItems(lua_State* state, const LuaTable& entries);
};

}  // namespace engine
