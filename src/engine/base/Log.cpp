#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>

namespace engine {
namespace {

std::recursive_mutex writing;
Log::Sink extraSink;
LogCapture* capture = nullptr;

const char* Prefix(Log::Level level) {
    switch (level) {
        case Log::Level::Info:
            return "";
        case Log::Level::Warning:
            return "warning: ";
        case Log::Level::Error:
            return "error: ";
    }
    return "";
}

}  // namespace

void Log::Write(Level level, const std::string& message) {
    std::lock_guard lock(writing);
    if (extraSink) extraSink(level, message);
    if (!capture) std::fprintf(stderr, "%s%s\n", Prefix(level), message.c_str());
}

void Log::SetSink(Sink sink) {
    std::lock_guard lock(writing);
    extraSink = std::move(sink);
}

LogCapture::LogCapture() {
    std::lock_guard lock(writing);
    capture = this;
    extraSink = [this](Log::Level, const std::string& message) { lines_.push_back(message); };
}

LogCapture::~LogCapture() {
    std::lock_guard lock(writing);
    capture = nullptr;
    extraSink = nullptr;
}

bool LogCapture::Has(std::string_view part) const {
    std::lock_guard lock(writing);
    for (const std::string& line : lines_) {
        if (line.find(part) != std::string::npos) return true;
    }
    return false;
}

}  // namespace engine
