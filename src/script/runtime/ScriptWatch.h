#pragma once
#include <chrono>
#include <map>
#include <string>

#include "core/Common.h"

namespace fg {

/// Leaves the game its time: what makes it stand still or slows it has to rest, each time longer, and may then go on.
/// Watched by name are the functions of a script, "SCRIPT: FUNCTION", and what a script has ordered, "SCRIPT". Things
/// that have the same script count as one. However many of them hang, the game answers: see TimeForCall.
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

    /// Not while it rests, nor when scripts have taken seconds of this frame. Those that had to rest before take turns:
    /// only one of them hangs in a frame.
    bool MayRun(const std::string& worker);
    /// For a call that begins now: a second. While several hang, those have only a moment, and while many do, all have.
    std::chrono::milliseconds TimeForCall(const std::string& worker);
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

    struct Frame {
        uint64_t number = 0;
        Time work{};
        bool hasHung = false;
    };

    Frame& ThisFrame();
    double Now();
    bool LetRest(const std::string& worker, double longest);
    void Count(const std::string& worker, Time work);

    std::map<std::string, Rest> rests_;  // of those that have made trouble in the last minutes
    std::map<std::string, Time> work_;   // since some seconds
    Time allWork_{}, innerWork_{};
    Frame frame_;
    double countedUntil_ = 0;  // real time
    std::string slowest_;
};

}  // namespace fg
