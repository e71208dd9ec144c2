#pragma once

namespace fg {

/// What can be drawn over a battle by those who work on it: `ranges on`, until `ranges off` or another scene comes.
void AddOverlayCommands();

}  // namespace fg
