#pragma once
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Service.h"

namespace engine {

/// A finger, or the mouse: its left button acts as finger 0.
struct PointerEvent {
    enum class Phase { Down, Move, Up, Cancelled };
    enum class Button { Left, Right, Middle };

    Phase phase = Phase::Move;
    int finger = 0;  ///< fingers of a touch screen count from 1
    Vec2 position{0};
    Button button = Button::Left;  ///< of a mouse
    bool isHover = false;          ///< a mouse that moves without a button
};

struct WheelEvent {
    Vec2 position{0};
    float notches = 0;  ///< positive away from the user
};

struct KeyEvent {
    std::string key;  ///< "Escape", "Return", "A", "Left", as SDL names them
    bool isDown = false;
    bool isRepeat = false;
    bool hasControl = false;
    bool hasShift = false;
    std::string place;  ///< the key that an American keyboard has there; empty when it isn't known
};

/// Text that was typed, or that an input method is still composing.
struct TextEvent {
    std::string text;
    bool isComposing = false;
};

using InputEvent = std::variant<PointerEvent, WheelEvent, KeyEvent, TextEvent>;

/// What the window, or whoever drives the game from outside, has reported since the last frame, in order. The interface
/// takes what is meant for it first; the rest goes to gestures and actions.
class InputQueue : public Service<InputQueue> {
  public:
    void Push(InputEvent event) { events_.push_back(std::move(event)); }
    std::vector<InputEvent> TakeAll() { return std::exchange(events_, {}); }

  private:
    std::vector<InputEvent> events_;
};

}  // namespace engine
