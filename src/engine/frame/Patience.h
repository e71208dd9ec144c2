#pragma once
#include <algorithm>

#include "engine/frame/Clock.h"

namespace engine {

/// How long somebody waits for what should come: so many real seconds, and longer on a machine that is too busy to make
/// its frames in time, or has slept meanwhile.
class Patience {
  public:
    explicit Patience(float seconds) : left_(seconds) {}
    /// To be asked once a frame.
    bool IsOver() {
        constexpr float kLongestFrame = 0.05f;
        left_ -= std::min(Clock::Get().RealDelta(), kLongestFrame);
        return left_ <= 0;
    }

  private:
    float left_;
};

}  // namespace engine
