#pragma once
#include <string_view>

#include "core/Common.h"

namespace fg {

/// How the game writes to the log. A failure is written here and its site goes on with a fallback; a text such as
/// "Error_66040: name" tells which site it was.
class FGLog {
  public:
    enum class LogSide { Server, Client };

    static void LogError(std::string_view message);

    // With `enabled` false nothing is written, so that a line can stay in place and be switched off by its user.
    static void Log(std::string_view message, bool enabled = true);
    static void Log(std::string_view tag, std::string_view message, bool enabled = true);  ///< "[tag] message"
    static void Log(LogSide side, std::string_view message, bool enabled = true);          ///< "[Server] message"
    static void LogWarning(std::string_view message, bool enabled = true);
};

}  // namespace fg
