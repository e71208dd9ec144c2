#include "render/FGBlinkSequence.h"

#include "engine/frame/Clock.h"

namespace fg {

bool FGBlinkSequence::Step() {
    double now = Clock::Get().Now();
    if (stepsLeft_ == 0 || now - lastChangeTime_ <= kStepSeconds) return false;
    --stepsLeft_;
    isOn_ = !isOn_;
    lastChangeTime_ = now;
    return true;
}

}  // namespace fg
