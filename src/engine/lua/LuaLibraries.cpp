#include <algorithm>
#include <cstring>
#include <random>

#include "engine/base/Random.h"
#include "engine/lua/Lua.h"
#include "engine/lua/LuaStack.h"

namespace engine {
namespace {

constexpr lua_Unsigned kLongestList = 100'000;  // that may be sorted
constexpr size_t kMostSorted = 16 << 20;        // bytes of its texts, for each comparison reads both
constexpr int kMostRepeats = 1'000'000;         // of a string
constexpr double kLongestSearch = 1e9;          // length of the text times that of what is looked for

/// The function of Lua's own that stands behind this one.
int CallOriginal(lua_State* state) {
    return lua_tocfunction(state, lua_upvalueindex(1))(state);
}

/// A metatable could tell lengths that would keep Lua's own loops busy for ever.
int CallWithList(lua_State* state) {
    luaL_checktype(state, 1, LUA_TTABLE);
    luaL_argcheck(state, !lua_getmetatable(state, 1), 1, "a table without a metatable is needed");
    return CallOriginal(state);
}

bool IsSortable(lua_State* state, int list) {
    const lua_Unsigned count = lua_rawlen(state, list);
    size_t bytes = 0;
    for (lua_Unsigned i = 1; i <= count && count <= kLongestList; ++i) {
        if (lua_rawgeti(state, list, static_cast<lua_Integer>(i)) == LUA_TSTRING) bytes += lua_rawlen(state, -1);
        lua_pop(state, 1);
    }
    return count <= kLongestList && bytes <= kMostSorted;
}

int Sort(lua_State* state) {
    luaL_checktype(state, 1, LUA_TTABLE);
    luaL_argcheck(state, IsSortable(state, 1), 1, "too long to sort");
    return CallWithList(state);
}

int Repeat(lua_State* state) {
    luaL_argcheck(state, luaL_checkinteger(state, 2) <= kMostRepeats, 2, "too often");
    return CallOriginal(state);
}

/// Patterns can take for ever.
int Find(lua_State* state) {
    size_t text = 0, part = 0;
    luaL_checklstring(state, 1, &text);
    luaL_checklstring(state, 2, &part);
    luaL_argcheck(state, static_cast<double>(text) * static_cast<double>(part) < kLongestSearch, 2, "too long");
    lua_settop(state, 3);
    lua_pushboolean(state, true);
    return CallOriginal(state);
}

/// Scripts can't have these in a metatable. Nothing can stop what `__gc` runs. The other two make Lua 5.4.4, which
/// Debian has, use memory that it has freed: `__concat` when joining a table to a text needs a larger stack, `__mode`
/// when memory runs out while a weak table is at work.
constexpr const char *kTidies = "__gc", *kJoins = "__concat", *kIsWeak = "__mode";

int SetMetatable(lua_State* state) {
    for (const char* name : {kTidies, kJoins, kIsWeak}) {
        if (!lua_istable(state, 2)) break;
        lua_pushstring(state, name);
        if (lua_rawget(state, 2) != LUA_TNIL)
            return luaL_argerror(state, 2, lua_pushfstring(state, "%s can't be used", name));
        lua_pop(state, 1);
    }
    return CallOriginal(state);
}

/// A script can still give them to its metatables later on. The first does nothing then; for the others Lua looks under
/// names that nobody can guess.
void HideMetamethods(lua_State* state) {
    std::random_device chance;
    for (const char* method : {kJoins, kIsWeak}) {
        char* name = const_cast<char*>(lua_pushstring(state, method));  // the only copy, which Lua keeps
        std::generate_n(name, std::strlen(method), [&] { return static_cast<char>(chance()); });
        lua_pop(state, 1);
    }
}

/// Goes on with the next key that still has a value.
int NextPair(lua_State* state) {
    const int table = lua_upvalueindex(1), keys = lua_upvalueindex(2), place = lua_upvalueindex(3);
    const int count = static_cast<int>(lua_rawlen(state, keys));
    for (int i = static_cast<int>(lua_tointeger(state, place)) + 1; i <= count; ++i) {
        lua_rawgeti(state, keys, i);
        lua_pushvalue(state, -1);
        if (lua_rawget(state, table) != LUA_TNIL) {
            lua_pushinteger(state, i);
            lua_replace(state, place);
            return 2;
        }
        lua_pop(state, 2);
    }
    return 0;
}

/// Lua's own goes by an order that is another one at every start.
int Pairs(lua_State* state) {
    luaL_checktype(state, 1, LUA_TTABLE);
    lua_settop(state, 1);
    lua_pushvalue(state, 1);
    LuaStack::PushKeys(state, 1);
    lua_pushinteger(state, 0);
    lua_pushcclosure(state, NextPair, 3);
    return 1;
}

/// As math.random, from the game's chance.
int RandomNumber(lua_State* state) {
    constexpr double kParts = 1 << 24;
    if (lua_gettop(state) == 0) {
        lua_pushnumber(state, static_cast<double>(Random::Get().Bits() >> 40) / kParts);
        return 1;
    }
    const bool hasLow = lua_gettop(state) > 1;
    const lua_Integer low = hasLow ? luaL_checkinteger(state, 1) : 1;
    const lua_Integer high = luaL_checkinteger(state, hasLow ? 2 : 1);
    luaL_argcheck(state, low <= high, hasLow ? 2 : 1, "interval is empty");
    const uint64_t span = static_cast<uint64_t>(high) - static_cast<uint64_t>(low) + 1;
    const uint64_t chance = Random::Get().Bits();
    lua_pushinteger(state, static_cast<lua_Integer>(static_cast<uint64_t>(low) + (span ? chance % span : chance)));
    return 1;
}

/// What stands in place of Lua's own, or before it.
lua_CFunction ReplacementFor(std::string_view name) {
    if (name == "pairs") return Pairs;
    if (name == "setmetatable") return SetMetatable;
    if (name == "find") return Find;
    if (name == "rep") return Repeat;
    if (name == "sort") return Sort;
    if (name == "random") return RandomNumber;
    if (name == "concat" || name == "insert" || name == "remove") return CallWithList;
    return CallOriginal;
}

}  // namespace

/// All of them look at the clock first: a script could call slow ones, or catch the error that is to stop it.
int Lua::CallLibrary(lua_State* state) {
    CheckTime(state);
    return lua_tocfunction(state, lua_upvalueindex(2))(state);
}

/// Its functions come into the table on top of the stack.
void Lua::OpenLibrary(const char* name, lua_CFunction open, std::initializer_list<const char*> functions) {
    const int table = lua_gettop(state_);
    luaL_requiref(state_, name, open, false);
    for (const char* function : functions) {
        lua_getfield(state_, -1, function);
        if (lua_iscfunction(state_, -1)) {
            lua_pushcfunction(state_, ReplacementFor(function));
            lua_pushcclosure(state_, &Lua::CallLibrary, 2);
        }
        lua_setfield(state_, table, function);
    }
    lua_settop(state_, table);
}

void Lua::OpenLibraries() {
    lua_newtable(state_);  // in place of the global one, which has too much in it
    OpenLibrary(LUA_GNAME, luaopen_base,
                {"assert", "error", "getmetatable", "ipairs", "pairs", "pcall", "rawequal", "rawget", "rawlen",
                 "rawset", "select", "setmetatable", "tonumber", "tostring", "type"});
    const struct {
        const char* name;
        lua_CFunction open;
        std::initializer_list<const char*> functions;
    } libraries[] = {
        {LUA_COLIBNAME, luaopen_coroutine, {"create", "isyieldable", "resume", "running", "status", "wrap", "yield"}},
        {LUA_MATHLIBNAME, luaopen_math, {"abs",        "acos",  "asin",       "atan",      "ceil", "cos",
                                         "exp",        "floor", "fmod",       "huge",      "log",  "max",
                                         "maxinteger", "min",   "mininteger", "modf",      "pi",   "random",
                                         "sin",        "sqrt",  "tan",        "tointeger", "type", "ult"}},
        {LUA_STRLIBNAME,
         luaopen_string,
         {"byte", "char", "find", "format", "len", "lower", "rep", "reverse", "sub", "upper"}},
        {LUA_TABLIBNAME, luaopen_table, {"concat", "insert", "pack", "remove", "sort", "unpack"}},
        {LUA_UTF8LIBNAME, luaopen_utf8, {"char", "codepoint", "codes", "len", "offset"}},
    };
    for (const auto& library : libraries) {
        lua_newtable(state_);
        OpenLibrary(library.name, library.open, library.functions);
        lua_setfield(state_, -2, library.name);
    }
    lua_rawseti(state_, LUA_REGISTRYINDEX, LUA_RIDX_GLOBALS);
    lua_pushliteral(state_, "");
    lua_pushnil(state_);
    lua_setmetatable(state_, -2);  // or all files would share the methods of strings, and could change them
    lua_pop(state_, 1);
    HideMetamethods(state_);
}

}  // namespace engine
