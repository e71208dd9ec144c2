#pragma once
#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace fg {

/// Lets others find the game on this device for as long as they can join it: a room is for everybody, a game that runs
/// for those of its players who are missing.
class LanAdvertiser : public Trackable {
  public:
    LanAdvertiser() { StartRoutine(this, Watch()); }

    /// Whether there is anybody who could join now.
    static bool IsOpen();

  private:
    static Routine<> Watch();
    static void Update();
};

}  // namespace fg
