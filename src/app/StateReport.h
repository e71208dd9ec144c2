#pragma once

namespace fg {

/// Lets Drive's `state` tell of the running game: who lives, what the sides have, the fog, the waves, the hero.
void AddStateReport();

}  // namespace fg
