/*
 * Brings up the map editor as one coroutine: it loads the scene and the saved objects, creates the
 * editing services, registers their ticks, opens the interface and saves the map. The order
 * matters, because several services are built from references to earlier ones: the history goes
 * into the edited objects, and both go into the input controller and the build orders. GameFacade
 * is where new services are created and existing ones are found.
 */
#include "app/scenes/WorldEditorSceneHandler.h"

#include "app/scenes/GameSceneLoader.h"
#include "core/GameSoundManager.h"
#include "core/scene/GameFacade.h"
#include "core/scene/SceneTicks.h"
#include "editor/EditedMap.h"
#include "editor/brushes/EditHistory.h"
#include "editor/brushes/EditorInputController.h"
#include "editor/brushes/FGEnumKeyHolder.h"
#include "editor/objects/EditedObjects.h"
#include "editor/objects/EditorBuildOrders.h"
#include "editor/pick/MapTilePickTool.h"
#include "engine/objects/Templates.h"
#include "input/GameCameraManager.h"
#include "render/SceneLayerRoots.h"
#include "script/blocks/OpenBlocks.h"
#include "services/maps/ScriptSources.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// The first one that is defended.
void LookAtHomebase(const OSOServices& objects) {
    // Sides are tried in the order of All(). When no side has a homebase, the camera stays where
    // it is.
    for (const InfluenceData& side : GameFacade::Find<InfluenceManager>()->All()) {
        const std::vector<OSOHost*> homebases = objects.index.GetHomebases(side.id);
        if (homebases.empty()) continue;
        return GameFacade::Find<GameCameraManager>()->SetFocusPosition(homebases.front()->Root().Position());
    }
}

}  // namespace

Routine<> WorldEditorSceneHandler::InitScene(SceneEnterArgs) {
    auto& tool = GameFacade::Create<FGEnumKeyHolder>();
    co_await GameSceneLoader::Load("Error_34578");
    // Looked up only after the awaited load and dereferenced unchecked, so OSOServices has to be
    // registered by then.
    auto& objects = *GameFacade::Find<OSOServices>();
    co_await objects.LoadSaved();
    auto& history = GameFacade::Create<EditHistory>();
    auto& edited = GameFacade::Create<EditedObjects>(objects, history);
    auto& input = GameFacade::Create<EditorInputController>(tool, objects.terrain, edited, history,
                                                            *GameFacade::Find<GameInputService>(),
                                                            *GameFacade::Find<SceneLayerRoots>()->sui);
    GameFacade::Find<SceneTicks>()->Add(TickStep::TilePicking, &input, &EditorInputController::Tick);
    GameFacade::Create<ScriptSources>();
    GameFacade::Create<MapTilePickTool>();
    auto& building = GameFacade::Create<BuildModeController>(std::make_unique<EditorBuildOrders>(edited, history));
    GameFacade::Find<SceneTicks>()->Add(TickStep::BuildMode, &building, &BuildModeController::Tick);
    GameSceneLoader::BeginUpdates();
    // The homebase is the fallback for when LookWhereSaved() gives false. It is found through the
    // index of the objects, so this has to come after LoadSaved().
    if (!EditedMap::LookWhereSaved()) LookAtHomebase(objects);
    GameSoundManager::Get().SetMusicState(SoundSceneState::NONE);
    Instantiate("editor/TopBar");
    Instantiate("editor/BrushBar");
    Instantiate("editor/LookStick");
    Instantiate("editor/OperateBar");
    objects.hosts.BroadcastGameStarted();
    OpenBlocks::StoreWaiting();
    // The land is there from the next frame on, and the save's picture is what the screen showed last.
    for (int i = 0; i < 2; ++i) co_await NextFrame();
    // So that the map can be played as it is now, whatever happens next.
    EditedMap::Save();
}

}  // namespace fg
