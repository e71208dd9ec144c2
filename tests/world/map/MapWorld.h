#pragma once
#include "core/CoreWorld.h"
#include "engine/TempFolder.h"
#include "engine/files/Storage.h"
#include "engine/graphics/Window.h"
#include "engine/model/Models.h"
#include "engine/net/NetSession.h"
#include "engine/render/Renderer.h"
#include "engine/ui/text/Texts.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "world/terrain/TerrainService.h"

namespace fg {

/// All that a map needs to be shown; every piece of terrain is a box, and so is what stands there. Those of traps rise.
struct MapWorld {
    static constexpr const char* kBox = "Box size=1 color=#ffffff";
    static constexpr const char* kRisingBox = R"(
Part Box
    Box size=1 color=#ffffff
Clip Rise length=0.5 triggers=[Trigger_Rise]
    Box y 0=-2 0.5=0
)";

    Window window{{.title = "test", .size = {80, 40}, .isHeadless = true}};
    Renderer renderer;
    CoreWorld world;
    Texts texts{"en"};
    TempFolder folder;
    Storage storage{folder.path};
    SaveCoordinator saves;
    Models models{[](const std::string& name) -> std::optional<std::string> {
        if (name == "palette") return "";
        return name.starts_with("Trap_") ? kRisingBox : kBox;
    }};

    ~MapWorld() { world.loop.Quit(); }
};

}  // namespace fg
