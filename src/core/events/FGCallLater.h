#pragma once
#include "core/Common.h"
#include "engine/frame/Delays.h"

namespace fg {

/// Ends a delayed call with Cancel(). Nobody has to: the call goes with its owner, and with the scene.
using FGOnceCallback = DelayHandle;

/// Calls something after a while:
///
///     FGCallLater::CallLater(0.5f, this, &Gate::Open);
class FGCallLater {
  public:
    /// Always in a later frame. `times` below 0 goes on until it is cancelled; game time stops in a pause.
    template <class Object, class Function>
    static FGOnceCallback CallLater(float delaySeconds, Object* owner, Function function, int times = 1,
                                    TimeKind time = TimeKind::Game) {
        return Delays::Get().Call(delaySeconds, owner, function, time, times);
    }
};

}  // namespace fg
