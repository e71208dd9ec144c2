#pragma once

namespace engine {

class Drive;

/// Lets the game be played from outside: tap, drag, wheel, key and type go through the InputQueue, as fingers do.
void AddUiCommands(Drive& drive);

}  // namespace engine
