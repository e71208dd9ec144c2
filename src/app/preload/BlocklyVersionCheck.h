#pragma once
#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace fg {

/// Keeps the pages of the visual script editor, which a browser reads from the storage, as new as the game.
class BlocklyVersionCheck {
  public:
    static constexpr const char* kVersionAsset = "blockly/Version.json";  ///< {"Version": {"Blockly": 3}}
    static constexpr const char* kPagesAsset = "blockly/Pages.zip";

    /// A failure is logged, and tried again at the next start.
    static Routine<> Run();
    static void Update();
};

}  // namespace fg
