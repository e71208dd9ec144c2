#pragma once

namespace fg {

/// Lets Drive `create`, `remove` and `send` scene objects, and `state` count them by faction and kind.
void AddObjectCommands();

}  // namespace fg
