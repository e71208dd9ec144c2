/*
 * Builds a temporary asset folder of links to the real assets, with a `scripts` folder of its own,
 * and points FARROWGATE_ASSETS at it.
 */
#include "support/ScriptedAssets.h"

#include <filesystem>

namespace fg {

ScriptedAssets::ScriptedAssets() {
    for (const auto& entry : std::filesystem::directory_iterator(FARROWGATE_SOURCE_DIR "/assets")) {
        if (entry.path().filename() != "scripts")
            std::filesystem::create_symlink(entry.path(), assets_.path / entry.path().filename());
    }
    // A real folder, since through a link Script() would write into the source tree.
    std::filesystem::create_directory(assets_.path / "scripts");
    std::filesystem::copy(FARROWGATE_SOURCE_DIR "/assets/scripts/shared", assets_.path / "scripts/shared");
    setenv("FARROWGATE_ASSETS", assets_.path.c_str(), 1);
}

}  // namespace fg
