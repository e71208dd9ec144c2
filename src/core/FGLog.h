#pragma once
#include <fmt/format.h>

#include <string_view>

#include "core/Common.h"

namespace fg {

/// How the game writes to the log. A failure is written here and its site goes on with a fallback; a text such as
/// "Error_66040: name" tells which site it was.
class FGLog {
  public:
    enum class LogSide { Server, Client };

    static void LogError(std::string_view message);
    template <class First, class... Args>
    static void LogError(fmt::format_string<First, Args...> text, First&& first, Args&&... args) {
        LogError(fmt::format(text, std::forward<First>(first), std::forward<Args>(args)...));
    }
    template <class First, class... Args>
    static void LogWarning(fmt::format_string<First, Args...> text, First&& first, Args&&... args) {
        LogWarning(fmt::format(text, std::forward<First>(first), std::forward<Args>(args)...));
    }

    // With `enabled` false nothing is written, so that a line can stay in place and be switched off by its user.
    static void Log(std::string_view message, bool enabled = true);
    static void Log(std::string_view tag, std::string_view message, bool enabled = true);  ///< "[tag] message"
    static void Log(LogSide side, std::string_view message, bool enabled = true);          ///< "[Server] message"
    static void LogWarning(std::string_view message, bool enabled = true);
};

}  // namespace fg
