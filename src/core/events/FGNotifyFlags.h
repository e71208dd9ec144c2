#pragma once
#include "core/Common.h"

namespace fg {

/// What the player is doing with the interface of the running scene. A change is told at the frame's end as
/// Notices::kUiModeChanged; whoever hears that looks at the flags again. Every scene begins with a new set.
struct FGNotifyFlags {
    class Flag {
      public:
        Flag& operator=(bool value);
        operator bool() const { return value_; }

      private:
        bool value_ = false;
    };

    Flag isInBuildMode;           ///< a building is being placed
    Flag isBuildConfirmBarShown;  ///< … and waits for a yes
    Flag isBuildBarShown;
    Flag isOperateBarShown;  ///< of the selected object
    Flag isPickingTile;
    Flag isTalkBarShown;
    Flag isForceCanNotSave;  ///< a map's script forbids saving

    // Nobody is told of these.
    bool isNavCutHintActive = false;
    float lastJoystickInputTime = 0;  ///< game time

    /// None of the modes above is on, so that the ordinary bars may be seen.
    bool IsAllClear() const;
};

}  // namespace fg
