#include "engine/render/RenderQuality.h"

#include <algorithm>

namespace engine {

void QualityChoice::OnPicture(float seconds) {
    constexpr float kTooLong = 1.0f / 45;  // a screen that shows 60 a second leaves some out
    constexpr float kPatience = 1.5f;
    constexpr float kHitch = 0.1f;  // longer ones are something else: a shader that is new, a window out of sight
    const bool isSlow = seconds > kTooLong;
    slow_ = std::max(0.0f, slow_ + std::min(seconds, kHitch) * (isSlow ? 1.0f : -1.0f));
    calm_ = isSlow ? 0 : calm_ + seconds;
    if (slow_ > kPatience && level_ < lowest_) {
        ++level_;
        slow_ = 0;
        pause_ *= 2;
    } else if (calm_ > pause_ && level_ > 0) {
        --level_;
        calm_ = 0;
    }
}

}  // namespace engine
