#pragma once
#include <lua.hpp>

#include "engine/lua/LuaValue.h"

namespace engine {

/// Values between C++ and Lua's stack. None of it runs a script, or raises one of Lua's errors while there is memory.
struct LuaStack {
    static void Push(lua_State* state, const LuaValue& value);
    static constexpr size_t kMostBytes = 16 << 20;
    /// Whoever reads it gets a copy, for a script may have the same text in many places. `room` is how many bytes it
    /// may take, and then what is left of them; after what doesn't fit in, all the rest comes out as nothing.
    static LuaValue Read(lua_State* state, int index, size_t& room);
    /// The first ones on the stack, which share kMostBytes.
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
