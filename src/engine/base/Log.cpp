/*
 * Takes each message through the limit of the calling thread, if it has one, and then under a lock
 * to the extra sink and to stderr. LogLimit::Use sets that limit for a scope. LogCapture puts
 * itself in the place of the sink and keeps lines off stderr while it lives.
 */
#include "engine/base/Log.h"

#include <bit>
#include <cstdio>
#include <mutex>

#include "engine/base/Utf8.h"

namespace engine {
namespace {

// Recursive, because a sink is called under the lock and may log something itself.
std::recursive_mutex writing;
Log::Sink extraSink;
LogCapture* capture = nullptr;
// One for each thread, so it needs no lock and doesn't touch what other threads log.
thread_local LogLimit* limit = nullptr;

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

void WriteLine(Log::Level level, const std::string& line) {
    std::lock_guard lock(writing);
    if (extraSink) extraSink(level, line);
    if (!capture) std::fprintf(stderr, "%s%s\n", Prefix(level), line.c_str());
}

}  // namespace

void Log::Write(Level level, const std::string& message) {
    if (!limit) return WriteLine(level, message);
    const std::string admitted = limit->Admit(message);
    if (!admitted.empty()) WriteLine(level, admitted);
}

void Log::SetSink(Sink sink) {
    std::lock_guard lock(writing);
    extraSink = std::move(sink);
}

// Remembers the limit it replaces, so that uses can be nested; they must end in the opposite
// order.
LogLimit::Use::Use(LogLimit& used) : former_(std::exchange(limit, &used)) {}

LogLimit::Use::~Use() {
    limit = former_;
}

std::string LogLimit::Admit(std::string_view message) {
    constexpr size_t kBeginning = 16, kMostKinds = 50, kMostOfAKind = 10, kLongest = 500;
    // Cut by bytes first and repaired afterwards, as the cut may fall within a character.
    std::string line = ToValidUtf8(message.substr(0, kLongest));
    for (char& c : line) {
        if (static_cast<unsigned char>(c) < ' ') c = ' ';  // or one could be made to look like many
    }
    const std::string kind = line.substr(0, kBeginning);
    if (known_.size() < kMostKinds || known_.contains(kind)) {
        std::unordered_set<std::string>& alike = known_[kind];
        // A repeated line isn't inserted, so it counts among the others, like the eleventh of its
        // kind.
        if (alike.size() < kMostOfAKind && alike.insert(line).second) return line;
    }
    // Counts leftovers of all kinds together: the third is dropped, the fourth is written with "(4
    // lines like this)".
    return std::has_single_bit(++others_) ? fmt::format("{} ({} lines like this)", line, others_) : "";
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
    // Other threads may be adding lines meanwhile.
    std::lock_guard lock(writing);
    for (const std::string& line : lines_) {
        if (line.find(part) != std::string::npos) return true;
    }
    return false;
}

}  // namespace engine
