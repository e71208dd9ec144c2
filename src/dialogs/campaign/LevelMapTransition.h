#pragma once
#include "core/Common.h"

namespace fg {

/// How the campaign's board comes and goes.
class LevelMapTransition {
  public:
    /// Through a dark screen to the board of the present enter mode.
    static void Enter();
    /// Builds that board: its land rises, and then everything on it along the road, one after the other.
    static void ShowBoard(float delayBetween = 0.05f);
    /// To the main menu.
    static void Back();
};

}  // namespace fg
