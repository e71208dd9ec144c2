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

/// All that a map needs to be shown; every piece of terrain is a box.
struct MapWorld {
    Window window{{.title = "test", .size = {80, 40}, .isHeadless = true}};
    Renderer renderer;
    CoreWorld world;
    Texts texts{"en"};
    TempFolder folder;
    Storage storage{folder.path};
    SaveCoordinator saves;
    Models models{[](const std::string& name) -> std::optional<std::string> {
        return name == "palette" ? "" : "Box size=1 color=#ffffff";
    }};

    ~MapWorld() { world.loop.Quit(); }
};

}  // namespace fg
