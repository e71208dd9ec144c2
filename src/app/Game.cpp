#include "app/Game.h"

#include <nlohmann/json.hpp>

#include "app/scenes/SceneHandlers.h"
#include "core/GameFacade.h"
#include "data/meta/ObjectTemplates.h"
#include "engine/drive/Drive.h"
#include "engine/files/Storage.h"
#include "services/StoragePaths.h"

namespace fg {

Game::Game() : keys_("Dialogs\n    Back\n        Key Escape\n", "keys of the game"), scenes_(MakeSceneHandler) {
    AddObjectTemplates();
    keys_.Find("Dialogs", "Back")->onStarted.Add(&dialogs_, [this](Vec2) { dialogs_.GoBack(); });
    Storage::Get().AddScratchFolder(StoragePaths::kRuntimeFolder);
    Drive::Get().AddState([](nlohmann::json& state) { state["ready"] = SceneFlowState::Get().isSceneReady; });
}

Game::~Game() {
    GameFacade::DisposeManagers();
}

}  // namespace fg
