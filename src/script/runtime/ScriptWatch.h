#pragma once
#include <chrono>
#include <map>
#include <string>

#include "core/Common.h"

namespace fg {

/// Leaves the game its time: a script that makes it stand still or slows it isn't called any more. Things that have the
/// same script count as one.
class ScriptWatch {
  public:
    /// While a script works, or what it has ordered. What another one does in between counts for that one.
    class Turn {
      public:
        Turn(ScriptWatch& watch, const std::string& script);
        ~Turn();
        Turn(const Turn&) = delete;
        Turn& operator=(const Turn&) = delete;

      private:
        ScriptWatch& watch_;
        const std::string& script_;
        const std::chrono::nanoseconds outerWork_;
        const std::chrono::nanoseconds begin_;
    };

    bool MayRun(const std::string& script) const;
    /// One of its calls had to be ended.
    void NoteTimeout(const std::string& script) { ++records_[script].timeouts; }
    /// It has been changed, and may try again.
    void Forget(const std::string& script) { records_.erase(script); }
    /// Who has been stopped for slowing the game since the last call; empty for nobody.
    std::string TakeSlowest() { return std::exchange(slowest_, {}); }

  private:
    using Time = std::chrono::nanoseconds;

    void Count(const std::string& script, Time work);

    struct Record {
        int timeouts = 0;
        bool isSlow = false;
    };
    std::map<std::string, Record> records_;  // of those that have made trouble
    std::map<std::string, Time> work_;       // since some seconds
    Time allWork_{}, innerWork_{};
    double countedUntil_ = 0;  // real time
    std::string slowest_;
};

}  // namespace fg
