#pragma once
#include "engine/input/Actions.h"
#include "input/DragDropDispatcher.h"
#include "input/TapRaycastPicker.h"

namespace fg {

/// What the player does with the scene by mouse, keys and fingers, where no interface lies over it. Every scene that
/// can be touched has its own: GameFacade::Find<GameInputService>().
class GameInputService : public Trackable {
  public:
    GameInputService();

    /// One of those in the table in the .cpp.
    InputAction& Action(std::string_view name) const;
    /// How much more is seen after the wheel has reported this: half the height of the picture, in tiles.
    static float ZoomOf(float wheel);

    DragDropDispatcher dragDrop;  ///< one finger, or the left button, that moves
    TapRaycastPicker tapPicker;   ///< … that doesn't

    // Two fingers, both at once
    PinchGesture pinch;
    TurnGesture turn;

  private:
    ActionMaps actions_;
};

}  // namespace fg
