#pragma once
#include <string>

#include "engine/base/Math.h"
#include "engine/objects/Ref.h"

namespace engine {

class Canvas;
class TouchTarget;

/// The last tap that was heard. It may have changed what lies under the finger, and then the second half of a double
/// tap isn't meant for what is there now. Where a target is asked for, null is the scene.
class LastTap {
  public:
    /// The second half of a double tap comes within this time; real.
    static constexpr double kDoubleTapSeconds = 0.3;
    /// How far the halves of a double tap may lie apart, in pixels.
    static float Reach();

    LastTap() = default;  ///< there was none
    LastTap(TouchTarget* target, Vec2 pixel);

    /// Whether a tap that comes down now is only the rest of this one, which was meant for something else.
    bool Swallows(const TouchTarget* target, Vec2 pixel) const;
    /// Whether the target has been opened over what was tapped, or the scene uncovered, since this tap.
    bool HasBroughtUp(const TouchTarget* target) const;
    /// One more tap wasn't heard. The next one may belong to this one, too.
    void GoOn();

    TouchTarget* Target() const { return target_.Get(); }

  private:
    bool WasOnScene() const { return path_.empty(); }
    bool WasOn(const TouchTarget& target) const;

    Ref<TouchTarget> target_;
    Ref<Canvas> canvas_;  // of the target: another window may have the same paths
    std::string path_;    // of the target, which may have been made anew since
    Vec2 pixel_{0, 0};
    double time_ = -1;          // real
    double seriesSeconds_ = 0;  // for which more taps have followed that weren't heard
};

}  // namespace engine
