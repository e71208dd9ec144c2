#pragma once
#include <string>
#include <vector>

namespace fg {

/// The ways into a scene. What `enter` is told chooses one: "showcase", "showcase widgets". New ones stand in the table
/// in Entries.cpp.
///
/// Adds the command `enter` to Drive.
void AddEnterCommand();

/// What the program does at its start when no commands play it.
void EnterFirstScene();

}  // namespace fg
