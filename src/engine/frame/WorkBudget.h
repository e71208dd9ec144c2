#pragma once
#include <chrono>

#include "engine/app/Engine.h"

namespace engine {

/// How long a loop may hold up the frame: what it hasn't done then waits for the next one or doesn't happen, and the
/// window answers however much there is on a map. It never ends in a fast game, where all has to happen in its frame.
class WorkBudget {
  public:
    bool IsSpent() const { return isLimited_ && std::chrono::steady_clock::now() > end_; }

  private:
    static constexpr std::chrono::milliseconds kLongest{100};

    bool isLimited_ = Engine::Exists() && !Engine::Get().Settings().isFast;
    std::chrono::steady_clock::time_point end_ = std::chrono::steady_clock::now() + kLongest;
};

}  // namespace engine
