#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

namespace engine {

struct LuaEntry;
using LuaTable = std::vector<LuaEntry>;

/// What goes into a script or comes out of it. What lives only there, such as a function, comes out as nothing.
using LuaValue = std::variant<std::monostate, bool, int64_t, double, std::string, LuaTable>;

struct LuaEntry {
    LuaValue key;
    LuaValue value;
};

inline bool IsNothing(const LuaValue& value) {
    return std::holds_alternative<std::monostate>(value);
}
inline bool IsNumber(const LuaValue& value) {
    return std::holds_alternative<int64_t>(value) || std::holds_alternative<double>(value);
}

/// What a script did wrong, with its file and line.
class LuaError : public std::runtime_error {
  public:
    LuaError(const std::string& text, bool wasStopped) : std::runtime_error(text), isTimeUp(wasStopped) {}
    const bool isTimeUp;  ///< it was stopped because it took too long
};

}  // namespace engine
