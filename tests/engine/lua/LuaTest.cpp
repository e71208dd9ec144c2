#include "engine/lua/Lua.h"

#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/os/System.h"

namespace engine {
namespace {

using std::chrono::milliseconds;

std::string ErrorOf(Lua& lua, const std::string& script) {
    try {
        lua.Run(lua.NewFile(), script, "Test");
        return "";
    } catch (const LuaError& error) {
        return (error.isTimeUp ? "time up: " : "") + std::string(error.what());
    }
}

// What else hangs a program, fills its memory, or reaches what scripts have no business with
TEST(Lua, NothingThatAScriptDoesHurtsTheProgram) {
    const struct {
        const char* script;
        const char* error;
    } kCases[] = {
        {"while true do end", "Timeout"},
        {"while true do pcall(function() while true do end end) end", "Timeout"},
        {"while true do pcall(error) end", "Timeout"},
        {"local co = coroutine.create(function() while true do end end) while true do coroutine.resume(co) end",
         "Timeout"},
        {"while true do coroutine.resume(coroutine.create(function() while true do end end)) end", "Timeout"},
        {"local wrapped = coroutine.wrap(function() while true do end end) while true do pcall(wrapped) end",
         "Timeout"},
        {"local function f() return pcall(f) end while true do f() end", "Timeout"},
        {"local text = string.rep('x', 500000) "
         "local slow = setmetatable({}, {__close = function() while true do local s = text .. 1 end end}) "
         "local function f(n) local a <close> = slow if n > 0 then f(n - 1) end while true do end end f(10000)",
         "Timeout"},
        {"local t, all = {}, {} for i = 1, 30000 do t[i] = i end "
         "while pcall(pairs, t) do all[#all + 1] = string.rep('x', 300000) end pairs(t)",
         "not enough memory"},
        {"xpcall(error, function() while true do end end)", "xpcall"},
        {"setmetatable({}, {__gc = function() while true do end end})", "__gc can't be used"},
        {"setmetatable({}, {__concat = tostring})", "__concat can't be used"},
        {"local function deep(n) return n > 0 and 1 + deep(n - 1) or 0 end "
         "local mt = {} local t = setmetatable({}, mt) mt.__concat = function() return deep(5000) end local s = 'a' .. "
         "t",
         "attempt to concatenate a table value"},
        {"local live, mt, h = {}, {}, {} for i = 1, 9 do live[i] = string.rep('x', 1000000) end "
         "for i = 1, 1 << 18 do h[i] = i end local t = setmetatable({}, setmetatable(mt, mt)) "
         "mt.__mode = 'v' mt.__newindex = h h = nil t[(1 << 18) + 1] = 1",
         "not enough memory"},
        {"string.find(string.rep('a', 1000000), string.rep('a', 100000) .. 'b')", "too long"},
        {"string.match('a', '.-b')", "match"},
        {"string.rep('', 1e15)", "too often"},
        {"local s = 'x' while true do s = s .. s end", "not enough memory"},
        {"local t = {} while true do t[#t + 1] = string.rep('x', 1000000) end", "not enough memory"},
        {"string.rep('xx', 1000000)", "not enough memory"},
        {"local s, t = string.rep('x', 1000000), {} for i = 1, 10000 do t[i] = s end table.sort(t)",
         "too long to sort"},
        {"table.move({}, 1, 1e15, 2)", "move"},
        {"table.remove(setmetatable({}, {__len = function() return 1e15 end}), 1)", "without a metatable"},
        {"table.insert(setmetatable({}, {__len = function() return 1e15 end}), 1, 1)", "without a metatable"},
        {"table.sort(setmetatable({}, {__len = function() return 1e9 end}))", "without a metatable"},
        {"table.concat(setmetatable({}, {__index = tostring}), '', 1, 1e15)", "without a metatable"},
        {"local function f() return f() + 1 end f()", "not enough memory"},
        {"load('return 1')", "load"},
        {"dofile('/etc/passwd')", "dofile"},
        {"require('os')", "require"},
        {"os.exit()", "os"},
        {"io.open('x')", "io"},
        {"debug.sethook()", "debug"},
        {"setmetatable(getmetatable(_ENV).__index, {})", "index"},
        {"\x1bLua", "binary"},
    };
    Random random(1);
    for (const auto& [script, error] : kCases) {
        SCOPED_TRACE(script);
        const bool isLong = std::string_view(error) == "Timeout";
        Lua lua({.time = milliseconds(isLong ? 300 : 5000), .bytes = 16 << 20});
        const auto start = WorkTime();
        const std::string said = ErrorOf(lua, script);
        EXPECT_NE(said.find(error), std::string::npos) << said;
        EXPECT_LT(WorkTime() - start, milliseconds(8000));
        EXPECT_EQ(ErrorOf(lua, "x = "), "Test:1: unexpected symbol near <eof>") << "isn't taken for what was stopped";
        EXPECT_EQ(ErrorOf(lua, "local t = {} for i = 1, 1000 do t[i] = i end"), "") << "goes on afterwards";
    }
}

TEST(Lua, FilesHaveTheirOwnVariablesAndTheGamesFunctions) {
    Lua lua;
    std::vector<LuaValue> given;
    lua.Register("Api.Tell", [&](const std::vector<LuaValue>& arguments) {
        given = arguments;
        return LuaValue(LuaTable{{"day", int64_t{3}}});
    });
    lua.Register("Api.Refuse", [](const auto&) -> LuaValue { throw std::runtime_error("no such place"); });
    LuaRef one = lua.NewFile(), other = lua.NewFile();
    lua.Run(one, "own = Api.Tell('a', 7, 7.5, true, nil, {5, x = {}}).day", "One");
    lua.Run(other, "seen = own", "Other");
    ASSERT_EQ(given.size(), 6u);
    EXPECT_EQ(std::get<int64_t>(given[1]), 7);
    EXPECT_EQ(std::get<LuaTable>(given[5]).size(), 2u);
    ASSERT_EQ(lua.Read(one).size(), 1u);
    EXPECT_EQ(std::get<int64_t>(lua.Read(one)[0].value), 3);
    EXPECT_TRUE(lua.Read(other).empty());
    EXPECT_EQ(ErrorOf(lua, "\nApi.Refuse()"), "Test:2: no such place");
}

TEST(Lua, WhatIsHandedOverIsNeverMuchLargerThanWhatTheScriptHas) {
    Lua lua;
    size_t bytes = 0;
    lua.Register("Take", [&](const std::vector<LuaValue>& arguments) -> LuaValue {
        for (const LuaValue& argument : arguments) {
            if (const auto* text = std::get_if<std::string>(&argument)) bytes += text->size();
            if (const auto* table = std::get_if<LuaTable>(&argument))
                for (const LuaEntry& entry : *table) bytes += std::get<std::string>(entry.value).size();
        }
        return {};
    });
    lua.Run(lua.NewFile(), R"(
        local text, list = string.rep('x', 1000000), {}
        for i = 1, 100 do list[i] = text end
        Take(list, table.unpack(list))
    )",
            "Test");
    EXPECT_GT(bytes, 10'000'000u);
    EXPECT_LT(bytes, 20'000'000u);
}

TEST(Lua, TablesAreReadInTheOrderOfTheirKeysAndSetWithinWhatIsThere) {
    Lua lua;
    LuaRef file = lua.NewFile();
    lua.Run(file, R"(
        order = ""
        for key, value in pairs({b = 1, a = 2, [3] = 3, [1] = 4, c = 5}) do order = order .. key .. value .. " " end
        state = {kept = 1, changed = 2, list = {1, 2, 3}}
        state.self = state
        function unsaved() end
    )",
            "Test");
    lua.Merge(file,
              {{"state", LuaTable{{"changed", 2.5}, {"list", LuaTable{{int64_t{1}, int64_t{2}}}}, {"new", "x"}}}});
    const LuaTable read = lua.Read(file);
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(std::get<std::string>(read[0].value), "14 33 a2 b1 c5 ");
    const auto& state = std::get<LuaTable>(read[1].value);
    ASSERT_EQ(state.size(), 4u);
    EXPECT_EQ(std::get<double>(state[0].value), 2.5);
    EXPECT_EQ(std::get<LuaTable>(state[2].value).size(), 1u) << "items that were taken out don't come back";
    EXPECT_EQ(std::get<std::string>(state[3].key), "new");
}

}  // namespace
}  // namespace engine
