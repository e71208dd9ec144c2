#pragma once
#include "core/Common.h"

namespace fg {

/// A short flicker, for an object that was hit: Step gives the moments at which it looks different.
class FGBlinkSequence {
  public:
    static constexpr float kStepSeconds = 0.1f;

    void Blink() { stepsLeft_ = isOn_ ? 3 : 2; }
    /// Once a frame; true when IsOn() has changed.
    bool Step();
    bool IsOn() const { return isOn_; }
    bool IsBlinking() const { return stepsLeft_ > 0; }

  private:
    bool isOn_ = false;
    int stepsLeft_ = 0;
    double lastChangeTime_ = 0;
};

}  // namespace fg
