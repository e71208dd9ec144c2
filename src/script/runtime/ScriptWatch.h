#pragma once
#include <chrono>
#include <map>
#include <string>

#include "core/Common.h"

namespace fg {

/// Leaves the game its time, whatever scripts do. It watches workers: a function of a script, "SCRIPT: FUNCTION", or
/// all that a script has ordered, "SCRIPT". Things that have the same script share them. Before each call it tells how
/// long that may take, usually a second.
/// - A worker that takes longer has hung: it is stopped and rests, each time longer. From then on it has just a moment,
///   and waits while a second has lately been lost to such workers.
/// - While three seconds have, the others have a fifth of a second in place of a whole one.
/// - When all together take more than half of the time, those that take most of it wait for some seconds.
class ScriptWatch {
  public:
    /// While a worker is at it. What others do in between counts for them.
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
    /// How long a worker may take if it begins now; 0 while it has to wait. After others have taken long in this frame,
    /// what can come later does so, and the rest has at least a moment.
    std::chrono::milliseconds TimeFor(const std::string& worker, bool canComeLater) const;
    /// A script has been changed: all may try again.
    void Forget() { *this = {}; }
    /// What was stopped first, once; empty for nothing. The log has all.
    std::string TakeNews() { return std::exchange(news_, {}); }

  private:
    using Time = std::chrono::nanoseconds;
    using Seconds = std::chrono::duration<double>;
    struct Rest {
        int times = 0;   ///< it has hung
        double end = 0;  ///< as SinceSceneLoad tells it
    };

    void Count(const std::string& worker, Time work);
    void Tell(const std::string& what);

    std::map<std::string, Rest> rests_;  // of workers that have hung in the last minutes
    Seconds lostWork_{};                 // to them; what is long ago counts less and less
    std::map<std::string, Time> work_;   // of each other worker since countedSince_
    Time allWork_{};                     // the sum of these
    Time frameWork_{};                   // of all workers in this frame
    Time innerWork_{};                   // of turns within the present one, which don't count for it
    double countedSince_ = 0;
    std::string news_;
    bool hasTold_ = false;
};

}  // namespace fg
