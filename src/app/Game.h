#pragma once
#include "core/GameSoundManager.h"
#include "engine/input/Actions.h"
#include "ui/framework/FGDialogManager.h"

namespace fg {

/// Owns the game's services, which live as long as the program: `FGDialogManager::Get()` and so on. The engine must
/// exist already.
class Game {
  public:
    Game();

  private:
    GameSoundManager sound_;
    FGDialogManager dialogs_;
    ActionMaps keys_;
};

}  // namespace fg
