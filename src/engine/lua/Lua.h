#pragma once
#include <chrono>
#include <deque>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/lua/LuaValue.h"

struct lua_State;

namespace engine {

class Lua;

/// A table or function inside a Lua, kept from outside; empty when there was none, or when its Lua has gone.
class LuaRef {
  public:
    LuaRef() = default;
    LuaRef(LuaRef&& other) noexcept { *this = std::move(other); }
    LuaRef& operator=(LuaRef&& other) noexcept;
    ~LuaRef();
    explicit operator bool() const { return !state_.expired(); }

  private:
    friend class Lua;
    LuaRef(std::weak_ptr<lua_State> state, int id) : state_(std::move(state)), id_(id) {}

    std::weak_ptr<lua_State> state_;
    int id_ = 0;
};

/// Runs scripts that anybody may have written: they can't hang the program, fill its memory, or reach files, network
/// and clocks, and they do the same every time. Each file has variables of its own:
///
///     Lua lua;
///     lua.Register("GetDay", [](const auto&) { return LuaValue(int64_t{3}); });
///     LuaRef file = lua.NewFile();
///     lua.Run(file, "function Init() return GetDay() end", "Level 1");
///     LuaValue day = lua.Call(lua.Find(file, "Init"));
///
/// They have the language with its libraries but for what could be misused: strings are searched for plain text only
/// and have no methods, metatables lack __gc, __concat and __mode, `pairs` goes by the order of the keys, and chance is
/// the game's.
class Lua {
  public:
    /// What it throws becomes the script's error.
    using Function = std::function<LuaValue(const std::vector<LuaValue>& arguments)>;
    struct Limits {
        /// Of work, for a call from outside with all that it calls: what other programs do costs a script nothing.
        std::chrono::milliseconds time{1000};
        size_t bytes = 64 << 20;
    };

    Lua() : Lua(Limits()) {}
    explicit Lua(Limits limits);
    Lua(const Lua&) = delete;
    Lua& operator=(const Lua&) = delete;

    /// In place of Limits::time, for calls that begin from now on.
    void LimitTime(std::chrono::milliseconds time) { limits_.time = time; }

    /// For all files: "Name", or "Table.Name" as a part of a table.
    void Register(const std::string& name, Function function);

    LuaRef NewTable();
    /// The variables of a file, behind which it sees what was registered.
    LuaRef NewFile();
    /// Both throw LuaError. The name is that of the file in messages.
    void Run(const LuaRef& file, std::string_view text, const std::string& name);
    LuaValue Call(const LuaRef& function, const std::vector<LuaValue>& arguments = {});
    /// Why this text is no script, with its line; empty when it is one. Nothing of it runs.
    std::string FindFault(std::string_view text, const std::string& name);
    /// For what scripts call: "NAME:LINE: " of the call.
    std::string Caller();

    /// Empty when there is no function of this name; also finds what was registered.
    LuaRef FindFunction(const LuaRef& table, const std::string& name);
    void Set(const LuaRef& table, const std::string& name, const LuaValue& value);
    void Set(const LuaRef& table, const std::string& name, const LuaRef& value);
    /// By the order of the keys; tables in it that contain themselves end there.
    LuaTable Read(const LuaRef& table);
    /// Takes what fits into so many bytes, and leaves in `room` what remains of them: 0 when not everything fitted.
    LuaTable Read(const LuaRef& table, size_t& room);
    /// Sets these entries, in tables within the table too, and leaves the others alone but for the items of lists.
    void Merge(const LuaRef& table, const LuaTable& entries);

  private:
    class Outside;

    static Lua& Of(lua_State* state);
    static void* Allocate(void* lua, void* block, size_t oldSize, size_t newSize);
    static void CheckTime(lua_State* state);
    static void CheckTimeEvery(lua_State* state, int instructions);
    static int CallRegistered(lua_State* state);
    static int CallLibrary(lua_State* state);
    void OpenLibraries();
    void OpenLibrary(const char* name, int (*open)(lua_State*), std::initializer_list<const char*> functions);
    void Load(std::string_view text, const std::string& name);  // a function, on top of the stack
    LuaRef TakeRef();                                           // the topmost value of the stack
    [[noreturn]] void ThrowError(int status);

    Limits limits_;
    size_t bytes_ = 0;
    std::deque<Function> functions_;
    std::shared_ptr<lua_State> main_;
    lua_State* state_ = nullptr;  // the coroutine that runs, or the main one
    int running_ = 0;             // calls from outside, one within the other
    bool isInside_ = false;       // a script runs, not what it has called
    bool isTimeUp_ = false;
    std::chrono::nanoseconds deadline_{};  // as WorkTime tells it
};

}  // namespace engine
