#pragma once
#include <vector>

#include "engine/base/Service.h"
#include "engine/input/InputEvents.h"
#include "engine/objects/Callback.h"

namespace engine {

/// One finger on the scene, in pixels from the bottom left.
struct SceneTouch {
    int finger = 0;
    Vec2 start{0};
    Vec2 position{0};
    double startedAt = 0;  ///< real time
};

/// Recognises one kind of movement of the fingers. Give it to Gestures::Add; it leaves when it is destroyed.
///
/// Began is reported once, Executing for every change from then on, Ended once.
class Gesture : public Trackable {
  public:
    enum class State { Possible, Began, Executing, Ended };

    ~Gesture() override;

    State Now() const { return state_; }
    bool IsUnderWay() const { return state_ == State::Began || state_ == State::Executing; }
    /// The middle of the fingers.
    Vec2 Focus() const { return focus_; }
    /// Two gestures never run together, unless one of them was told so.
    void AllowTogetherWith(Gesture& other) { friends_.push_back(&other); }

    Event<Gesture&> onUpdated;

  protected:
    friend class Gestures;

    /// What the fingers do now: whether that is (still) this gesture. `isStart` asks if it may begin.
    virtual bool Matches(const std::vector<SceneTouch>& touches, bool isStart) = 0;
    /// The fingers moved, or another set of them goes on: take the new measures.
    virtual void Measure(const std::vector<SceneTouch>& touches, bool isSameFingers) = 0;
    /// All fingers have left without the gesture having begun.
    virtual bool IsRecognisedAtLift(const SceneTouch&) { return false; }

    void Report(State state);

    State state_ = State::Possible;
    Vec2 focus_{0};
    std::vector<Gesture*> friends_;  // compared, never used
};

/// A short touch that stays where it is.
class TapGesture final : public Gesture {
  private:
    bool Matches(const std::vector<SceneTouch>&, bool) override { return false; }
    void Measure(const std::vector<SceneTouch>&, bool) override {}
    bool IsRecognisedAtLift(const SceneTouch& touch) override;
};

/// Fingers that move together.
class PanGesture final : public Gesture {
  public:
    struct Settings {
        int leastFingers = 1;
        int mostFingers = 2;
        float startInches = 0.1f;    ///< it begins when the fingers have gone so far
        float restingInches = 0.1f;  ///< a second; whoever is slower for `restingSeconds` starts anew from there
        float restingSeconds = 0.2f;
    };
    PanGesture() = default;
    explicit PanGesture(const Settings& settings) : settings_(settings) {}

    Vec2 Delta() const { return delta_; }  ///< pixels since the last report
    /// Where the fingers lay before they moved.
    Vec2 Start() const { return start_; }

  private:
    bool Matches(const std::vector<SceneTouch>& touches, bool isStart) override;
    void Measure(const std::vector<SceneTouch>& touches, bool isSameFingers) override;

    Settings settings_;
    Vec2 delta_{0};
    Vec2 start_{0}, restedAt_{0};
    double restedSince_ = 0;
};

/// Two fingers that part or meet.
class PinchGesture final : public Gesture {
  public:
    float Factor() const { return factor_; }  ///< since the last report; above 1 when they part

  private:
    bool Matches(const std::vector<SceneTouch>& touches, bool isStart) override;
    void Measure(const std::vector<SceneTouch>& touches, bool isSameFingers) override;

    float distance_ = 0;
    float factor_ = 1;
};

/// Two fingers that turn about each other.
class TurnGesture final : public Gesture {
  public:
    float Degrees() const { return degrees_; }  ///< since the last report; positive against the clock

  private:
    bool Matches(const std::vector<SceneTouch>& touches, bool isStart) override;
    void Measure(const std::vector<SceneTouch>& touches, bool isSameFingers) override;

    float angle_ = 0;
    float degrees_ = 0;
};

/// The fingers on the scene: those that the interface did not take. The mouse is one of them while its left button is
/// down.
class Gestures : public Service<Gestures> {
  public:
    void Add(Gesture& gesture);
    void Remove(Gesture& gesture);

    /// Pixels an inch of the screen, so that a finger means the same on every one.
    void SetPixelsPerInch(float pixels) { pixelsPerInch_ = pixels; }
    float PixelsPerInch() const { return pixelsPerInch_; }
    /// More than one finger since none was there: those that stay haven't come for anything new.
    bool WereMany() const { return wereMany_; }

    /// For the frame loop: each event, then once what the fingers did together in this frame.
    void Handle(const PointerEvent& event);
    void ReportMovement();

  private:
    void Update(bool isSameFingers);
    bool MayBegin(const Gesture& gesture) const;

    std::vector<Gesture*> gestures_;  // null where one has left during a report
    std::vector<SceneTouch> touches_;
    bool hasMoved_ = false;
    bool wereMany_ = false;
    float pixelsPerInch_ = 96;
};

}  // namespace engine
