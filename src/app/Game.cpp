#include "app/Game.h"

namespace fg {

Game::Game() : keys_("Dialogs\n    Back\n        Key Escape\n", "keys of the game") {
    keys_.Find("Dialogs", "Back")->onStarted.Add(&dialogs_, [this](Vec2) { dialogs_.GoBack(); });
}

}  // namespace fg
