#include <cstdio>
#include <exception>

#include "app/CommandLine.h"
#include "app/Entries.h"
#include "app/Game.h"
#include "engine/app/Engine.h"
#include "engine/drive/Drive.h"
#include "workshop/Workshop.h"

int main(int argc, char** argv) {
    try {
        fg::CommandLine line = fg::ReadCommandLine(argc, argv);
        if (line.isHelpWanted) {
            std::fputs(fg::kUsage, stdout);
            return 0;
        }
        engine::Engine engine(line.engine);
        fg::Game game;
        fg::AddEnterCommand();
        fg::AddWorkshopCommands();
        if (line.driveFile.empty()) {
            fg::EnterFirstScene();
        } else {
            engine::Drive::Get().ReadFrom(line.driveFile);
        }
        return engine.Run();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "farrowgate: %s\n", error.what());
        return 1;
    }
}
