#include <cstdio>
#include <exception>

#include "app/CommandLine.h"
        return engine.Run();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "farrowgate: %s\n", error.what());
        return 1;
    }
}
