#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Service.h"
#include "engine/input/InputEvents.h"
#include "engine/objects/Callback.h"

namespace engine {

/// Something that the player can do, by name; what device does it is written apart from whoever listens.
class InputAction {
  public:
    static constexpr float kWheelNotch = 120;  ///< the value that a wheel's action gets for each notch

    const std::string& Name() const { return name_; }
    Vec2 Value() const { return value_; }  ///< x alone for wheels, deltas and buttons
    bool IsUnderWay() const { return isUnderWay_; }

    Event<Vec2> onStarted;
    Event<Vec2> onPerformed;  ///< for every change; the first comes right after onStarted
    Event<Vec2> onCancelled;  ///< released

  private:
    friend class ActionMaps;

    enum class Source { Wheel, MouseDeltaX, Position, Press, Key, KeyAt };
    enum class Hold { Nothing, LeftButton, RightButton, MiddleButton, Finger };
    struct Binding {
        Source source;
        Hold hold;
        std::string key;
        bool isHeld = false;
    };

    void Start(Vec2 value);
    void Perform(Vec2 value);
    void Cancel();

    std::string name_;
    std::vector<Binding> bindings_;
    Vec2 value_{0};
    bool isUnderWay_ = false;
};

/// Actions in named maps, as an outline:
///
///     Game
///         Zoom
///             Wheel                     about 120 a notch
///         Rotate
///             MouseDeltaX with=RightButton
///         Move
///             Position with=MiddleButton
///             Position with=Finger      on a touch screen
///         Tap
///             Press                     the left button or a finger
///         Back
///             Key Escape
///         Left
///             KeyAt A                   the key that has this place on an American keyboard, whatever it writes
///
/// A binding `with` something works only while that is held: pressing it starts the action, letting go cancels it.
/// Everything is silent while its map is off. What the interface takes never comes here.
class ActionMaps : public Trackable {
  public:
    /// Throws OutlineError for a text that it can't read.
    ActionMaps(std::string_view outline, std::string_view name);
    ~ActionMaps() override;

    /// Null when there is no such map or action.
    InputAction* Find(std::string_view map, std::string_view action) const;
    void SetEnabled(bool isEnabled);
    void SetEnabled(std::string_view map, bool isEnabled);

  private:
    friend class Actions;

    struct Map {
        std::string name;
        bool isEnabled = true;
        std::vector<std::unique_ptr<InputAction>> actions;
    };

    void Handle(const InputEvent& event, Vec2 mouseDelta);
    static void Handle(InputAction& action, InputAction::Binding& binding, const InputEvent& event, Vec2 mouseDelta);

    std::shared_ptr<std::vector<Map>> maps_ = std::make_shared<std::vector<Map>>();  // outlives us inside a callback
};

/// Brings what the interface left over to all action maps.
class Actions : public Service<Actions> {
  public:
    /// For the frame loop.
    void Handle(const InputEvent& event);
    Vec2 MousePosition() const { return mouse_; }

  private:
    friend class ActionMaps;

    std::vector<Ref<ActionMaps>> maps_;
    Vec2 mouse_{0};
    bool hasMouse_ = false;
};

}  // namespace engine
