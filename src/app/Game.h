#pragma once
#include "core/GameSoundManager.h"
#include "ui/framework/FGDialogManager.h"

namespace fg {

/// Owns the game's services, which live as long as the program: `FGDialogManager::Get()` and so on. The engine must
/// exist already.
class Game {
    GameSoundManager sound_;
    FGDialogManager dialogs_;
};

}  // namespace fg
