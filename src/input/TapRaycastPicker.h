#pragma once
#include <optional>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/input/Gestures.h"
#include "engine/objects/Ref.h"

namespace fg {

/// Is tapped in the scene; stands on the node of a collider.
class IScreenTapReceiver {
  public:
    virtual bool IsCanRespondTapEvent() const = 0;
    /// Comes before whatever lies nearer.
    virtual bool IsAlwaysOnTop() const = 0;
    virtual void OnTapPerformed() = 0;

  protected:
    ~IScreenTapReceiver() = default;
};

/// A tool that wants to know where the player taps.
class IPointerRayReceiver {
  public:
    /// `hitTapReceiver`: an object was tapped and has been told.
    virtual void OnPointerRay(const Ray& ray, bool hitTapReceiver) = 0;

  protected:
    ~IPointerRayReceiver() = default;
};

/// Whoever the player commands by taps on the ground.
class ITapCommander {
  public:
    /// The next tap is meant for it, whatever lies under the finger.
    virtual bool IsAiming() const = 0;
    /// Somebody whom it fights is under the finger, nearer than `distance`, and comes before the objects around him.
    virtual bool HasEnemyAt(const Ray& ray, float distance) const = 0;
    virtual void OnTapRay(const Ray& ray) = 0;

  protected:
    ~ITapCommander() = default;
};

/// Gives every tap on the scene to a commander who aims or whose enemy is seen there; else to the object under the
/// finger, then to the tool that is open; else to the commander.
class TapRaycastPicker : public Trackable {
  public:
    TapRaycastPicker();

    /// The tool that is open; null for none.
    void SetReceiver(const Ref<IPointerRayReceiver>& tool) { tool_ = tool; }
    void SetCommander(ITapCommander& commander) { commander_ = &commander; }
    /// What was tapped there has gone, and nobody can have seen it yet: for a moment taps on its place are meant for
    /// it.
    void Ignore(const Rect& place);

    /// For whoever keeps taps from the scene: this one is given to the object that lies there, and to nobody else.
    static void TapObject(Vec2 pixel);

    /// Of the ground under the latest tap.
    std::optional<IVec2> LastTile() const { return lastTile_; }

  private:
    struct Tapped {
        IScreenTapReceiver* receiver;  ///< null for none
        float distance;                ///< to what is seen of it under the finger, without end when nothing is
    };

    void OnTap(Vec2 pixel);
    static Tapped Find(const Ray& ray);

    TapGesture tap_;
    Ref<IPointerRayReceiver> tool_;
    Ref<ITapCommander> commander_;
    std::optional<IVec2> lastTile_;
    Rect ignored_;             ///< pixels
    double ignoredUntil_ = 0;  ///< real time
};

}  // namespace fg
