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

    static constexpr std::chrono::milliseconds kWholeTime{1000};

    /// Not while it rests. Those that had to rest before take turns: only one of them hangs in a frame.
    bool MayRun(const std::string& worker);
    /// For a call that begins now: less than kWholeTime when others have taken seconds of this frame, or many hang.
    std::chrono::milliseconds TimeForCall();
    /// A call of it had to be ended after this time. True for the first time in a while.
    bool NoteTimeout(const std::string& worker, std::chrono::milliseconds time);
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

    std::map<std::string, Rest> rests_;  // of those that have made trouble
    std::map<std::string, Time> work_;   // since some seconds
    Time allWork_{}, innerWork_{};
    Frame frame_;
    double countedUntil_ = 0;  // real time
    double forgivenAt_ = 0;    // real time, for all that scripts have done wrong
    std::string slowest_;
};

}  // namespace fg
