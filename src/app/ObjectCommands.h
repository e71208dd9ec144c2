#pragma once

namespace fg {

/// Lets Drive `create` and `remove` scene objects, and `state` count them by faction and kind.
void AddObjectCommands();

}  // namespace fg
