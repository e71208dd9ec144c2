#pragma once
#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace engine {

/// Writes to stderr; safe from any thread. A message says what is wrong and names the thing that is.
class Log {
  public:
    enum class Level { Info, Warning, Error };
    using Sink = std::function<void(Level, const std::string&)>;

    template <class... Args>
    static void Info(fmt::format_string<Args...> text, Args&&... args) {
        Write(Level::Info, fmt::format(text, std::forward<Args>(args)...));
    }
    template <class... Args>
    static void Warning(fmt::format_string<Args...> text, Args&&... args) {
        Write(Level::Warning, fmt::format(text, std::forward<Args>(args)...));
    }
    template <class... Args>
    static void Error(fmt::format_string<Args...> text, Args&&... args) {
        Write(Level::Error, fmt::format(text, std::forward<Args>(args)...));
    }
    static void Write(Level level, const std::string& message);

    /// Everything written from now on goes to the sink too; an empty one ends that.
    static void SetSink(Sink sink);
};

/// What somebody else causes, such as a guest of a game, must not fill the log. Lines that are new are written, some of
/// each beginning; of all others only the first, second, fourth, eighth …
class LogLimit {
  public:
    /// While it lives, the limit applies to what this thread logs.
    class Use {
      public:
        explicit Use(LogLimit& limit);
        ~Use();
        Use(const Use&) = delete;
        Use& operator=(const Use&) = delete;

      private:
        LogLimit* former_;
    };

  private:
    friend class Log;

    /// The line as it may be written; empty for one that is left out.
    std::string Admit(std::string_view message);

    std::unordered_map<std::string, std::unordered_set<std::string>> known_;  // by their beginnings
    uint64_t others_ = 0;
};

/// Catches what is logged while it lives and keeps it off stderr: for tests that expect a complaint.
class LogCapture {
  public:
    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    bool Has(std::string_view part) const;
    const std::vector<std::string>& Lines() const { return lines_; }

  private:
    std::vector<std::string> lines_;
};

/// Runs a callback that isn't ours: what escapes from it ends that call alone and is logged.
template <class Function>
void Guarded(std::string_view where, Function&& function) noexcept {
    try {
        function();
    } catch (const std::exception& error) {
        Log::Error("{}: {}", where, error.what());
    } catch (...) {
        Log::Error("{}: unknown exception", where);
    }
}

}  // namespace engine
