#include "services/LogReportRecord.h"

#include <execinfo.h>

#include <cstdlib>
#include <mutex>
#include <optional>

#include "engine/base/Log.h"
#include "engine/files/Storage.h"
#include "engine/frame/Routine.h"
#include "services/StoragePaths.h"

namespace fg {
namespace {

constexpr const char* kLevelNames[] = {"Log",       "LogDebug", "LogInfo",     "LogWarning",
                                       "LogAssert", "LogError", "LogException"};

std::mutex mutex;
std::optional<LogReportRecord> unwritten;

/// The calls that led here, as addr2line reads them.
std::string TraceCalls() {
    constexpr int kMost = 24;
    void* calls[kMost];
    const int count = backtrace(calls, kMost);
    char** const names = backtrace_symbols(calls, count);
    std::string trace;
    for (int i = 0; names && i < count; ++i) trace += std::string(names[i]) + "\n";
    std::free(names);
    return trace;
}

/// From any thread.
void Note(Log::Level level, const std::string& message) {
    if (level != Log::Level::Error) return;
    std::lock_guard lock(mutex);
    if (unwritten) return;  // what follows is mostly its consequence
    unwritten = LogReportRecord{.Level = LogReportLevel::LogError, .Message = message, .StackTrace = TraceCalls()};
}

void WriteNew() {
    std::unique_lock lock(mutex);
    if (!unwritten) return;
    const std::string text = unwritten->ToString();
    lock.unlock();
    Storage::Get().Write(StoragePaths::kLastErrorFile, text);
    lock.lock();
    unwritten.reset();  // only now: that it couldn't be written is nothing to be written
}

Routine<> Watch() {
    constexpr float kPause = 1;  // a fault that comes again and again must not keep the disk busy
    for (;;) {
        WriteNew();
        co_await RealSeconds(kPause);
    }
}

}  // namespace

std::string LogReportRecord::ToString() const {
    return fmt::format("{}\nlevel: {}\nstack traceback:\n{}", Message, kLevelNames[static_cast<size_t>(Level)],
                       StackTrace);
}

LastError::LastError() {
    Log::SetSink(Note);
    StartRoutine(this, Watch());
}

LastError::~LastError() {
    Log::SetSink({});
    WriteNew();
}

}  // namespace fg
