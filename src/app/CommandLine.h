#pragma once
#include <string>

#include "engine/app/Engine.h"

namespace fg {

struct CommandLine {
    engine::EngineSettings engine;
    std::string driveFile;
    bool isHelpWanted = false;
};

extern const char* const kUsage;

/// Throws std::runtime_error with a text for the player when an option is unknown or malformed.
CommandLine ReadCommandLine(int argc, const char* const* argv);

}  // namespace fg
