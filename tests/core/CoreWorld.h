#pragma once
#include "core/Common.h"
#include "engine/frame/Delays.h"
#include "engine/frame/Routine.h"
#include "engine/tween/Tween.h"
#include "support/World.h"

namespace fg {

/// A world with all that runs by time.
struct CoreWorld : World {
    Routines routines;
    Delays delays;
    Tweens tweens;

    ~CoreWorld() { loop.Quit(); }

    void Frame(float seconds = 0.1f) {
        clock.Advance(seconds);
        loop.RunStarts();
        loop.RunUpdates();
        routines.Update();
        delays.Update();
        tweens.Update();
        loop.RunLateUpdates();
        loop.RunDestruction();
        routines.UpdateFrameEnd();
        scenes.RunRequestedLoad();
    }
};

}  // namespace fg
