#pragma once
#include <chrono>
#include <map>
#include <string>

#include "core/Common.h"

namespace fg {

/// Leaves the game its time. Watched are the functions of scripts, "SCRIPT: FUNCTION", and what a script has ordered,
/// "SCRIPT"; things that have the same script count as one.
/// - Whoever hangs is stopped and rests, each time longer. From then on it has just a moment, and waits while a second
///   has lately gone to those that hang. After three such seconds the others have just a moment, too, for a while.
/// - When all together take more than half of the time, those that take most of it wait for some seconds.
class ScriptWatch {
  public:
    /// While something of a script works. What others do in between counts for them.
    class Turn {
      public:
        Turn(ScriptWatch& watch, std::string worker);
        ~Turn();
        Turn(const Turn&) = delete;
        Turn& operator=(const Turn&) = delete;
        /// It took all its time, and was stopped at this place: it has to rest.
        void NoteHung(const std::string& place);

      private:
        ScriptWatch& watch_;
        const std::string worker_;
        const std::chrono::nanoseconds outerWork_;
        const std::chrono::nanoseconds begin_;
        bool hasHung_ = false;
    };

    /// Every frame.
    void Tick();
    /// How long it may take if it begins now; 0 while it has to wait. After others have taken long in this frame, what
    /// can come later does so, and the rest has at least a moment.
    std::chrono::milliseconds TimeFor(const std::string& worker, bool canComeLater) const;
    /// A script has been changed: all may try again.
    void Forget() { *this = {}; }
    /// What was stopped first, once; empty for nothing. The log has all.
    std::string TakeNews() { return std::exchange(news_, {}); }

  private:
    using Time = std::chrono::nanoseconds;
    using Seconds = std::chrono::duration<double>;
    struct Rest {
        int times = 0;
        double end = 0;
    };

    void Count(const std::string& worker, Time work);
    void Tell(const std::string& what);

    std::map<std::string, Rest> rests_;  // of those that have hung in the last minutes
    std::map<std::string, Time> work_;   // since some seconds
    Seconds lostWork_{};                 // of those that hung; what is long ago counts less and less
    Time allWork_{}, innerWork_{}, frameWork_{};
    double countedSince_ = 0;
    std::string news_;
    bool hasTold_ = false;
};

}  // namespace fg
