/*
 * Runs scripts under limits of memory and work time, and carries errors between Lua and C++. A
 * call from outside sets the deadline, pushes function and arguments and runs them under
 * lua_pcall; meanwhile the count hook and CallRegistered compare the clock with it, and the
 * allocator refuses what goes beyond the limit. C++ functions that a script calls run within an
 * Outside, which lifts the memory limit and makes the calling coroutine the current state. Values
 * kept from outside stay in Lua's registry until their LuaRef goes.
 */
#include "engine/lua/Lua.h"

#include <cstdlib>
#include <utility>

#include "engine/lua/LuaStack.h"
#include "engine/os/System.h"

namespace engine {
namespace {

constexpr int kUsually = 1000;  // instructions between two looks at the clock

}  // namespace

LuaRef& LuaRef::operator=(LuaRef&& other) noexcept {
    std::swap(state_, other.state_);
    std::swap(id_, other.id_);
    return *this;
}

LuaRef::~LuaRef() {
    // Locking keeps the state open meanwhile; once it is closed, its registry has gone and nothing
    // is left to release.
    if (auto state = state_.lock()) luaL_unref(state.get(), LUA_REGISTRYINDEX, id_);
}

/// While what a script has called runs: it may take the memory it needs, for Lua's errors would jump over it.
class Lua::Outside {
  public:
    Outside(Lua& lua, lua_State* caller)
        : lua_(lua), before_(std::exchange(lua.state_, caller)), wasInside_(std::exchange(lua.isInside_, false)) {}
    ~Outside() {
        lua_.state_ = before_;
        lua_.isInside_ = wasInside_;
    }

  private:
    Lua& lua_;
    lua_State* before_;
    bool wasInside_;
};

Lua::Lua(Limits limits) : limits_(limits) {
    // Lua allocates before this returns, so limits_ and bytes_ must be set by now. As isInside_ is
    // false, the limit doesn't apply yet.
    state_ = lua_newstate(&Lua::Allocate, this);
    if (!state_) throw std::bad_alloc();
    main_.reset(state_, lua_close);
    *static_cast<Lua**>(lua_getextraspace(state_)) = this;
    CheckTimeEvery(state_, kUsually);
    OpenLibraries();
}

// Lua copies the main state's extra space into each new coroutine, so this works from there too.
Lua& Lua::Of(lua_State* state) {
    return **static_cast<Lua**>(lua_getextraspace(state));
}

void* Lua::Allocate(void* lua, void* block, size_t oldSize, size_t newSize) {
    constexpr size_t kLongestText = 1 << 20;  // thousands are joined between two looks at the clock
    Lua& self = *static_cast<Lua*>(lua);
    const bool isText = !block && oldSize == LUA_TSTRING;  // without a block it tells what the new one is for
    // For a new block oldSize is a type tag, which mustn't be counted as bytes.
    if (!block) oldSize = 0;
    if (newSize == 0) {
        std::free(block);
        self.bytes_ -= oldSize;
        return nullptr;
    }
    const bool isGrowing = newSize > oldSize;
    const bool isTooMuch = self.bytes_ + newSize - oldSize > self.limits_.bytes || (isText && newSize > kLongestText);
    // Null makes Lua collect garbage and ask again before it raises an error. What is taken
    // outside a script isn't refused, but it counts.
    if (isGrowing && self.isInside_ && isTooMuch) return nullptr;
    void* moved = std::realloc(block, newSize);
    // Unsigned numbers wrap, yet the sum is right: with 100 bytes in use, a block that shrinks
    // from 60 to 40 leaves 80. When realloc fails the old block stays, and so does the count.
    if (moved) self.bytes_ += newSize - oldSize;
    return moved;
}

/// Coroutines get this from whoever makes them.
void Lua::CheckTimeEvery(lua_State* state, int instructions) {
    lua_sethook(state, [](lua_State* asked, lua_Debug*) { CheckTime(asked); }, LUA_MASKCOUNT, instructions);
}

void Lua::CheckTime(lua_State* state) {
    Lua& self = Of(state);
    if (self.running_ == 0 || WorkTime() < self.deadline_) return;
    self.isTimeUp_ = true;
    CheckTimeEvery(state, 1);  // thousands of variables may have something to do when they are closed
    luaL_where(state, 0);
    if (*lua_tostring(state, -1) == '\0') luaL_where(state, 1);  // the script waits for what it has called
    lua_pushliteral(state, "Timeout");
    lua_concat(state, 2);
    lua_error(state);
}

int Lua::CallRegistered(lua_State* state) {
    CheckTime(state);
    // The position is pushed first so that it lies below the error text when lua_concat joins the
    // two. With two arguments top is 3, and top - 1 values are read.
    luaL_where(state, 1);
    const int top = lua_gettop(state);
    bool isFine = false;
    {  // Lua's errors jump, so nothing that has to be destroyed may be alive when one is raised
        Outside outside(Of(state), state);
        const auto& function = *static_cast<const Function*>(lua_touserdata(state, lua_upvalueindex(1)));
        try {
            LuaStack::Push(state, function(LuaStack::ReadFirst(state, top - 1)));
            isFine = true;
        } catch (const std::exception& error) {
            lua_settop(state, top);
            lua_pushstring(state, error.what());
        }
    }
    if (isFine) return 1;
    lua_concat(state, 2);
    return lua_error(state);
}

void Lua::Register(const std::string& name, Function function) {
    // A deque doesn't move its elements when it grows at the end, so the pointer in the closure
    // stays valid.
    functions_.push_back(std::move(function));
    const size_t dot = name.find('.');
    lua_pushglobaltable(state_);
    if (dot != std::string::npos) luaL_getsubtable(state_, -1, name.substr(0, dot).c_str());
    lua_pushlightuserdata(state_, &functions_.back());
    lua_pushcclosure(state_, &Lua::CallRegistered, 1);
    lua_setfield(state_, -2, name.substr(dot + 1).c_str());
    lua_pop(state_, dot == std::string::npos ? 1 : 2);
}

LuaRef Lua::TakeRef() {
    return {main_, luaL_ref(state_, LUA_REGISTRYINDEX)};
}

LuaRef Lua::NewTable() {
    lua_newtable(state_);
    return TakeRef();
}

LuaRef Lua::NewFile() {
    lua_newtable(state_);
    lua_newtable(state_);
    lua_pushglobaltable(state_);
    // Reading an unknown variable falls through to the registered ones; writing stays in the
    // file's own table.
    lua_setfield(state_, -2, "__index");
    lua_pushboolean(state_, false);
    lua_setfield(state_, -2, "__metatable");  // what other files see can't be reached through it
    lua_setmetatable(state_, -2);
    return TakeRef();
}

void Lua::Load(std::string_view text, const std::string& name) {
    // The "=" makes Lua show the name as it is, and "t" refuses precompiled code.
    const int status = luaL_loadbufferx(state_, text.data(), text.size(), ("=" + name).c_str(), "t");
    if (status != LUA_OK) ThrowError(status);
}

std::string Lua::FindFault(std::string_view text, const std::string& name) {
    try {
        Load(text, name);
    } catch (const LuaError& fault) {
        return fault.what();
    }
    lua_pop(state_, 1);
    return {};
}

std::string Lua::Caller() {
    // Level 1 is the function that made the call, for Outside has set state_ to its coroutine.
    luaL_where(state_, 1);
    std::string where = lua_tostring(state_, -1);
    lua_pop(state_, 1);
    return where;
}

void Lua::Run(const LuaRef& file, std::string_view text, const std::string& name) {
    Load(text, name);
    lua_rawgeti(state_, LUA_REGISTRYINDEX, file.id_);
    // The first upvalue of a loaded text is _ENV, the table that holds its global variables.
    lua_setupvalue(state_, -2, 1);
    Call(TakeRef());
}

LuaValue Lua::Call(const LuaRef& function, const std::vector<LuaValue>& arguments) {
    if (!function) return {};
    // A call from within a registered function shares the outermost deadline: when 700 of 1000 ms
    // are used up, 300 remain for it.
    if (running_ == 0) {
        deadline_ = WorkTime() + limits_.time;
        isTimeUp_ = false;
        CheckTimeEvery(state_, kUsually);
    }
    lua_rawgeti(state_, LUA_REGISTRYINDEX, function.id_);
    for (const LuaValue& argument : arguments) LuaStack::Push(state_, argument);
    // The memory limit holds just while lua_pcall can catch the error; raised elsewhere, it would
    // end the program or jump over C++ objects.
    const bool wasInside = std::exchange(isInside_, true);
    ++running_;
    const int status = lua_pcall(state_, static_cast<int>(arguments.size()), 1, 0);
    --running_;
    isInside_ = wasInside;
    if (status != LUA_OK) ThrowError(status);
    size_t room = LuaStack::kMostBytes;
    LuaValue result = LuaStack::Read(state_, -1, room);
    lua_pop(state_, 1);
    return result;
}

/// The message lies on top.
void Lua::ThrowError(int status) {
    const char* message = lua_tostring(state_, -1);
    constexpr size_t kLongest = 1000;
    // Copied before the pop, after which Lua may free the text.
    const std::string text = message                ? std::string(message).substr(0, kLongest)
                             : status == LUA_ERRMEM ? "not enough memory"
                                                    : "an error without a text";
    lua_pop(state_, 1);
    throw LuaError(text, isTimeUp_ && status != LUA_ERRSYNTAX);  // what doesn't even begin isn't stopped
}

LuaRef Lua::FindFunction(const LuaRef& table, const std::string& name) {
    lua_rawgeti(state_, LUA_REGISTRYINDEX, table.id_);
    lua_pushlstring(state_, name.data(), name.size());
    // Raw access ignores the file's __index, so the globals are searched by hand. A variable of
    // this name that is no function doesn't hide a registered one.
    if (lua_rawget(state_, -2) != LUA_TFUNCTION) {
        lua_pop(state_, 1);
        lua_pushglobaltable(state_);
        lua_pushlstring(state_, name.data(), name.size());
        lua_rawget(state_, -2);
        lua_remove(state_, -2);
    }
    lua_remove(state_, -2);
    if (lua_isfunction(state_, -1)) return TakeRef();
    lua_pop(state_, 1);
    return {};
}

void Lua::Set(const LuaRef& table, const std::string& name, const LuaValue& value) {
    Merge(table, {{name, value}});
}

void Lua::Set(const LuaRef& table, const std::string& name, const LuaRef& value) {
    lua_rawgeti(state_, LUA_REGISTRYINDEX, table.id_);
    lua_pushlstring(state_, name.data(), name.size());
    // The table or function itself is shared here, not a copy of it.
    lua_rawgeti(state_, LUA_REGISTRYINDEX, value.id_);
    lua_rawset(state_, -3);
    lua_pop(state_, 1);
}

LuaTable Lua::Read(const LuaRef& table) {
    size_t room = LuaStack::kMostBytes;
    return Read(table, room);
}

LuaTable Lua::Read(const LuaRef& table, size_t& room) {
    lua_rawgeti(state_, LUA_REGISTRYINDEX, table.id_);
    LuaValue value = LuaStack::Read(state_, -1, room);
    lua_pop(state_, 1);
    auto* entries = std::get_if<LuaTable>(&value);
    return entries ? std::move(*entries) : LuaTable();
}

void Lua::Merge(const LuaRef& table, const LuaTable& entries) {
    lua_rawgeti(state_, LUA_REGISTRYINDEX, table.id_);
    LuaStack::Merge(state_, entries);
    lua_pop(state_, 1);
}

}  // namespace engine
