#pragma once

namespace fg {

/// Adds the commands for whoever works on the game to Drive: they show in a battle what can't be seen otherwise. The
/// pages of `enter showcase workshop` try one mechanism each. Nothing in the game knows of this folder.
void AddWorkshopCommands();

}  // namespace fg
