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

/// All that a map needs to be shown; every piece of terrain is a box, and so is what stands there. Towers and traps
/// strike, and traps rise.
struct MapWorld {
    static constexpr const char* kBox = "Box size=1 color=#ffffff";
    static constexpr const char* kStrikingBox = R"(
Part Box
    Box size=1 color=#ffffff
Clip Attack length=0.9 triggers=[Trigger_Attack]
    Box y 0=0 0.9=1
    Event Attack_Trigger at=0.2
    Event Attack_Finish at=0.88
)";
    static constexpr const char* kRise = R"(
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
        if (name.starts_with("Trap_")) return std::string(kStrikingBox) + kRise;
        return name.starts_with("Tower_") ? kStrikingBox : kBox;
    }};

    ~MapWorld() { world.loop.Quit(); }
};

}  // namespace fg
