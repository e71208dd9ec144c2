#pragma once
#include "core/Common.h"

namespace fg {

/// Makes all that keeps the accounts of a game, before its objects come. Needs the game's players and factions.
void StartEconomy();

}  // namespace fg
