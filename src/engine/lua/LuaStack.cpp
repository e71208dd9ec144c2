/*
 * Copies values between C++ and the Lua stack, tables with their contents. Reading takes a table's
 * keys in sorted order, and stops at a budget of bytes, at a certain depth, or where a table
 * contains itself. Writing pushes a value or merges entries into the table on top, and these two
 * call each other for tables within tables. Table access is raw, so no metamethod of a script runs
 * meanwhile.
 */
#include "engine/lua/LuaStack.h"

#include <algorithm>
#include <numeric>
#include <string_view>
#include <unordered_set>

#include "engine/base/Log.h"

namespace engine {
namespace {

constexpr int kDeepestTable = 60;

/// What a key is sorted by.
struct KeyRank {
    explicit KeyRank(lua_State* state) : type(lua_type(state, -1)) {
        if (type == LUA_TNUMBER) {
            number = lua_tonumber(state, -1);
        } else if (type == LUA_TSTRING) {
            size_t length = 0;
            const char* begin = lua_tolstring(state, -1, &length);
            text = {begin, length};
        } else if (type == LUA_TBOOLEAN) {
            number = lua_toboolean(state, -1);
        }
    }
    bool operator<(const KeyRank& other) const {
        // Numbers come first, then texts, then the other types by Lua's constants: a boolean is
        // type 1 and gets 2, so none of them collides with 0 and 1.
        const auto kind = [](int value) { return value == LUA_TNUMBER ? 0 : value == LUA_TSTRING ? 1 : 1 + value; };
        if (type != other.type) return kind(type) < kind(other.type);
        // Keys such as tables and functions have the number 0 here, so they count as equal.
        return type == LUA_TSTRING ? text < other.text : number < other.number;
    }

    int type;
    double number = 0;
    std::string_view text;
};

/// Copies tables out of Lua.
class TableReader {
  public:
    TableReader(lua_State* state, size_t& room) : state_(state), room_(room) {}

    LuaValue Read(int index) {
        switch (lua_type(state_, index)) {
            case LUA_TBOOLEAN:
                return lua_toboolean(state_, index) != 0;
            case LUA_TNUMBER:
                if (lua_isinteger(state_, index)) return static_cast<int64_t>(lua_tointeger(state_, index));
                return static_cast<double>(lua_tonumber(state_, index));
            case LUA_TSTRING: {
                size_t length = 0;
                const char* begin = lua_tolstring(state_, index, &length);
                // A text that doesn't fit is left out as a whole, not cut.
                return Take(length) ? LuaValue(std::string(begin, length)) : LuaValue();
            }
            case LUA_TTABLE:
                return ReadTable(lua_absindex(state_, index));
            default:
                return {};
        }
    }

  private:
    bool Take(size_t bytes) {
        // With 10 bytes left, taking 4 leaves 6 and succeeds. Taking 6 more leaves 0, which counts
        // as full, and from then on each further take fails.
        room_ -= std::min(room_, bytes);
        return room_ > 0;
    }

    LuaValue ReadTable(int table) {
        constexpr int kSlots = 8;
        const void* identity = lua_topointer(state_, table);
        // path_ holds the tables that are being read now: one that appears twice side by side is
        // copied twice, while a loop ends here.
        const bool isWithinItself = std::find(path_.begin(), path_.end(), identity) != path_.end();
        if (isWithinItself || path_.size() >= kDeepestTable || !lua_checkstack(state_, kSlots)) return {};
        path_.push_back(identity);
        LuaTable entries;
        const int count = LuaStack::PushKeys(state_, table);
        for (int i = 1; i <= count && Take(sizeof(LuaEntry)); ++i) {
            lua_rawgeti(state_, -1, i);
            // lua_rawget puts the value in place of this copy; the key itself stays below, to be
            // read afterwards.
            lua_pushvalue(state_, -1);
            lua_rawget(state_, table);
            LuaValue value = Read(-1);
            lua_pop(state_, 1);
            LuaValue key = Read(-1);  // after the value: what didn't fit in as a whole is left out by its name
            if (!IsNothing(value) && !IsNothing(key)) entries.push_back({std::move(key), std::move(value)});
            lua_pop(state_, 1);
        }
        lua_pop(state_, 1);
        path_.pop_back();
        return entries;
    }

    lua_State* state_;
    std::vector<const void*> path_;
    size_t& room_;
};

}  // namespace

void LuaStack::Push(lua_State* state, const LuaValue& value) {
    constexpr int kSlots = 8;
    // Tables within tables come back here through Merge, so each level asks for its own slots.
    if (!lua_checkstack(state, kSlots)) throw LuaError("too many values", false);
    if (const auto* flag = std::get_if<bool>(&value)) {
        lua_pushboolean(state, *flag);
    } else if (const auto* whole = std::get_if<int64_t>(&value)) {
        lua_pushinteger(state, *whole);
    } else if (const auto* number = std::get_if<double>(&value)) {
        lua_pushnumber(state, *number);
    } else if (const auto* text = std::get_if<std::string>(&value)) {
        lua_pushlstring(state, text->data(), text->size());
    } else if (const auto* entries = std::get_if<LuaTable>(&value)) {
        lua_createtable(state, 0, static_cast<int>(entries->size()));
        Merge(state, *entries);
    } else {
        lua_pushnil(state);
    }
}

LuaValue LuaStack::Read(lua_State* state, int index, size_t& room) {
    return TableReader(state, room).Read(index);
}

std::vector<LuaValue> LuaStack::ReadFirst(lua_State* state, int count) {
    size_t room = kMostBytes;
    TableReader reader(state, room);
    std::vector<LuaValue> values;
    // All values share one budget. One that can't be read becomes an empty value, so the later
    // ones keep their places.
    for (int i = 1; i <= count; ++i) values.push_back(reader.Read(i));
    return values;
}

void LuaStack::SortKeys(lua_State* state, int keys, int count) {
    lua_createtable(state, count, 0);  // first: when there is no memory for it, Lua jumps over what has to be destroyed
    std::vector<KeyRank> ranks;
    ranks.reserve(count);
    for (int i = 1; i <= count; ++i) {
        lua_rawgeti(state, keys, i);
        ranks.emplace_back(state);  // its text lives as long as the list
        lua_pop(state, 1);
    }
    std::vector<int> order(count);
    std::iota(order.begin(), order.end(), 0);
    // The keys "b", 2, "a" give the order 1, 2, 0 and so the list 2, "a", "b". Keys of equal rank
    // stay as lua_next found them.
    std::stable_sort(order.begin(), order.end(), [&](int a, int b) { return ranks[a] < ranks[b]; });
    for (int i = 0; i < count; ++i) {
        lua_rawgeti(state, keys, order[i] + 1);
        lua_rawseti(state, -2, i + 1);
    }
    lua_replace(state, keys);
}

int LuaStack::PushKeys(lua_State* state, int table) {
    table = lua_absindex(state, table);
    lua_newtable(state);
    const int keys = lua_gettop(state);
    int count = 0;
    for (lua_pushnil(state); lua_next(state, table) != 0;) {
        lua_pop(state, 1);
        // lua_rawseti pops this copy; lua_next needs the key itself to go on.
        lua_pushvalue(state, -1);
        lua_rawseti(state, keys, ++count);
    }
    SortKeys(state, keys, count);
    return count;
}

/// A list is what its items are: those that were taken out don't come back.
void LuaStack::DropOtherItems(lua_State* state, const LuaTable& entries) {
    std::unordered_set<int64_t> kept;
    for (const LuaEntry& entry : entries) {
        if (const auto* place = std::get_if<int64_t>(&entry.key)) kept.insert(*place);
    }
    for (lua_pushnil(state); lua_next(state, -2) != 0;) {
        lua_pop(state, 1);
        // Entries under names stay. When a list of three items is merged with entries for 1 and 2,
        // item 3 goes.
        if (!lua_isinteger(state, -1) || kept.contains(lua_tointeger(state, -1))) continue;
        lua_pushvalue(state, -1);
        lua_pushnil(state);
        // Lua allows a present field to be set to nil during lua_next, but not a new one to be
        // added.
        lua_rawset(state, -4);
    }
}

// Expects the table on top of the stack and leaves it there.
void LuaStack::Merge(lua_State* state, const LuaTable& entries) {
    for (const LuaEntry& entry : entries) {
        const bool isKey = std::holds_alternative<int64_t>(entry.key) || std::holds_alternative<std::string>(entry.key);
        if (!isKey) continue;
        Push(state, entry.key);
        const auto* inner = std::get_if<LuaTable>(&entry.value);
        lua_pushvalue(state, -1);
        // When old and new are both tables, the old one is changed in place, so whoever holds it
        // sees the new entries. Otherwise the pop below removes either the old value or the spare
        // key.
        if (inner && lua_rawget(state, -3) == LUA_TTABLE) {
            DropOtherItems(state, *inner);
            Merge(state, *inner);
            lua_pop(state, 2);
            continue;
        }
        lua_pop(state, 1);
        // An empty value is pushed as nil, which removes the entry.
        Push(state, entry.value);
        lua_rawset(state, -3);
    }
}

}  // namespace engine
