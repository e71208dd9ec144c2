#pragma once
#include <memory>
#include <string>

#include "engine/objects/Callback.h"
#include "services/maps/TextFileEntry.h"

namespace fg {

/// What players see of a script.
struct ScriptTextDialog {
    /// Its text, to read, to copy and to change. One that follows a file of the player's is changed there alone; one
    /// that is made of blocks is shown as such.
    static void Show(const std::shared_ptr<TextFileEntry>& script, Callback<> onChanged);
    /// For lists, below its name: where it is at fault, else which file it follows. With marks.
    static std::string About(const TextFileEntry& script);
};

}  // namespace fg
