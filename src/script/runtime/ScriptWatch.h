#pragma once
#include <chrono>
#include <map>
#include <string>

#include "core/Common.h"

namespace fg {

/// Leaves the game its time: what makes it stand still or slows it has to rest, each time longer, and may then go on.
/// Watched by name are the functions of a script, "SCRIPT: FUNCTION", and what a script has ordered, "SCRIPT". Things
/// that have the same script count as one.
class ScriptWatch {
  public:
    /// While something of a script works. What others do in between counts for them.
    class Turn {
      public:
        Turn(ScriptWatch& watch, const std::string& worker);
        ~Turn();
        Turn(const Turn&) = delete;
        Turn& operator=(const Turn&) = delete;

      private:
        ScriptWatch& watch_;
        const std::string& worker_;
        const std::chrono::nanoseconds outerWork_;
        const std::chrono::nanoseconds begin_;
    };

    /// Not while it rests.
    bool MayRun(const std::string& worker) const;
    /// A call of it had to be ended. True for the first time in a while.
    bool NoteTimeout(const std::string& worker);
    /// The script has been changed, and may try again.
    void Forget(const std::string& script);
    /// Who has begun to rest since the last call for slowing the game, as far as that is new; empty for nobody.
    std::string TakeSlowest() { return std::exchange(slowest_, {}); }

  private:
    using Time = std::chrono::nanoseconds;
    struct Rest {
        int times = 0;
        double end = 0;  // real time
    };

    bool LetRest(const std::string& worker, double longest);
    void Count(const std::string& worker, Time work);

    std::map<std::string, Rest> rests_;  // of those that have made trouble
    std::map<std::string, Time> work_;   // since some seconds
    Time allWork_{}, innerWork_{};
    double countedUntil_ = 0;  // real time
    std::string slowest_;
};

}  // namespace fg
