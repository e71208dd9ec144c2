#pragma once
#include <cstdint>

#include "engine/base/Service.h"

namespace engine {

enum class TimeKind { Game, Real };  ///< game time stops in a pause

/// Game time stops and slows with the time scale, real time doesn't; both stand still within a frame. Game rules ask
/// this clock, never the wall.
class Clock : public Service<Clock> {
  public:
    static constexpr float kLongestDelta = 0.25f;  ///< game time never jumps further in one frame

    double Now() const { return now_; }     ///< game seconds since the start
    float Delta() const { return delta_; }  ///< game seconds since the last frame
    double RealNow() const { return realNow_; }
    double NowIn(TimeKind time) const { return time == TimeKind::Game ? now_ : realNow_; }
    float RealDelta() const { return realDelta_; }
    /// Never longer than kLongestDelta.
    float DeltaIn(TimeKind time) const {
        return time == TimeKind::Game ? delta_ : realDelta_ < kLongestDelta ? realDelta_ : kLongestDelta;
    }
    double SinceSceneLoad() const { return sinceSceneLoad_; }  ///< seconds, also while the game is paused
    uint64_t Frame() const { return frame_; }

    float TimeScale() const { return timeScale_; }
    void SetTimeScale(float scale) { timeScale_ = scale < 0 ? 0 : scale; }

    /// For the frame loop and for tests.
    void Advance(float realSeconds) {
        realDelta_ = realSeconds < 0 ? 0 : realSeconds;
        const float shown = realDelta_ < kLongestDelta ? realDelta_ : kLongestDelta;
        delta_ = shown * timeScale_;
        now_ += delta_;
        sinceSceneLoad_ += shown;
        realNow_ += realDelta_;
        ++frame_;
    }
    void MarkSceneLoaded() { sinceSceneLoad_ = 0; }

  private:
    double now_ = 0, realNow_ = 0, sinceSceneLoad_ = 0;
    float delta_ = 0, realDelta_ = 0, timeScale_ = 1;
    uint64_t frame_ = 0;
};

}  // namespace engine
