#include "core/FGLog.h"

namespace fg {

using Level = engine::Log::Level;

void FGLog::LogError(std::string_view message) {
    engine::Log::Write(Level::Error, std::string(message));
}

void FGLog::Log(std::string_view message, bool enabled) {
    if (enabled) engine::Log::Write(Level::Info, std::string(message));
}

void FGLog::Log(std::string_view tag, std::string_view message, bool enabled) {
    if (enabled) engine::Log::Info("[{}] {}", tag, message);
}

void FGLog::Log(LogSide side, std::string_view message, bool enabled) {
    Log(side == LogSide::Server ? "Server" : "Client", message, enabled);
}

void FGLog::LogWarning(std::string_view message, bool enabled) {
    if (enabled) engine::Log::Write(Level::Warning, std::string(message));
}

}  // namespace fg
