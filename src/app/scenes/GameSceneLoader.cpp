#include "app/scenes/GameSceneLoader.h"

#include "core/LocalizedErrors.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "core/scene/MapMode.h"
#include "core/scene/SceneTicks.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"
#include "input/GameCameraManager.h"
#include "input/GameInputService.h"
#include "net/NetMessageRouter.h"
#include "net/ShareBBNetSync.h"
#include "play/session/ShareBBInitFile.h"
#include "render/SceneLayerRoots.h"
#include "services/SettingsStore.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/RuntimeSaveLoader.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/scene/SceneStartError.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOServices.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// Drives the managers of the running map.
class MapSceneUpdate final : public Component {
  public:
    void OnUpdate() override {
        auto* ticks = GameFacade::Find<SceneTicks>();
        if (ticks && !SceneFlowState::Get().isSwitching) ticks->Run();
    }
};

/// Behind the gate nobody sees what it would draw.
void ShowMap(bool isShown) {
    if (Camera* camera = Camera::Main()) camera->SetEnabled(isShown);
}

/// All peers have the same ones; the host's come from the map or the save.
Routine<> LoadProperties(Net& net) {
    auto& sync = GameFacade::Create<ShareBBNetSync>(net);
    auto& properties = GameFacade::Create<OSOPropertyReader>(sync.Sender());
    sync.Start(properties);
    if (net.IsServer()) {
        GameFacade::Create<ShareBBInitFile>(properties).Init();
    } else {
        co_await sync.LoadFromHost();
    }
}

}  // namespace

Routine<> GameSceneLoader::Load(std::string errorCode) {
    ShowMap(false);
    const SceneFlowState& flow = SceneFlowState::Get();
    if (!flow.enterArgs.mapProject || !RuntimeSaveLoader::PrepareRuntimeFolder()) {
        throw SceneStartError(LocalizedErrors::System(errorCode));
    }
    SetCurrentMapMode(flow.enterArgs.mapProject->Mode());
    co_await NextFrame();

    const bool isPlayed = flow.scene == SceneId::RUNTIME;
    const IVec2 mapSize = flow.enterArgs.mapProject->MapSize();
    auto& ticks = GameFacade::Create<SceneTicks>();
    GameFacade::Create<NetMessageRouter>(Net::Get());
    const auto& roots = GameFacade::Create<SceneLayerRoots>();

    TerrainSettings settings{
        .look = {.mode = CurrentMapMode()}, .size = mapSize, .isStored = true, .isPlayed = isPlayed};
    auto& terrain = GameFacade::Create<TerrainService>(std::move(settings), *roots.env, Net::Get());
    co_await terrain.Build();
    const auto growPlants = [&terrain] { terrain.Chunks().SetPlantShare(SettingsStore::Get().PlantShare()); };
    growPlants();
    FarrowgateFacade::NOTIFY().AddListener(Notices::kRenderSettingSaved, &terrain, growPlants);
    ticks.Add(TickStep::Terrain, &terrain, &TerrainService::Tick);

    co_await InfluenceManager::Load();
    co_await LoadProperties(Net::Get());
    auto& objects =
        GameFacade::Create<OSOServices>(*roots.oso, terrain, *GameFacade::Find<OSOPropertyReader>(), Net::Get());
    // Of properties, a guest may change those of his own hero, and nothing else.
    GameFacade::Find<ShareBBNetSync>()->SetJudge(
        [&objects](const NetConnection& guest, int dbType, const std::string& tableKey, const std::string&) {
            return dbType == OSOPropertyReader::kInstance && objects.IsOwnedBy(guest, tableKey);
        });

    auto& input = GameFacade::Create<GameInputService>();
    auto& camera = GameFacade::Create<GameCameraManager>(
        mapSize, isPlayed ? GameCameraManager::kMaxOrthographicSize : GameCameraManager::kMaxOrthographicSizeWide,
        input);
    ticks.Add(TickStep::Camera, &camera, &GameCameraManager::UpdateTransform);
    co_await NextFrame();
}

void GameSceneLoader::BeginUpdates() {
    ShowMap(true);
    Node::Make("UpdateHandler").Add<MapSceneUpdate>();
}

}  // namespace fg
