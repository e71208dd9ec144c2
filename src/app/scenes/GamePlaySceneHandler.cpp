#include "app/scenes/GamePlaySceneHandler.h"

#include "app/scenes/GameSceneLoader.h"
#include "core/FGCommonUtil.h"
#include "core/GameSoundManager.h"
#include "core/scene/GameFacade.h"
#include "data/meta/MapMode.h"
#include "data/schema/InfluenceData.h"
#include "engine/net/Net.h"
#include "engine/objects/Templates.h"
#include "input/GameCameraManager.h"
#include "proto_game_core.pb.h"
#include "services/SaveCoordinator.h"
#include "world/map/PathfindingSetup.h"
#include "world/map/TerrainService.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

/// The player begins where the heroes of their side do.
void LookAtOwnSide(const SceneEnterArgs& args) {
    Proto_Influence_SaveData saved;
    SaveCoordinator::Get().ReadState("Influence.init", saved);
    const std::string side = args.players.empty() ? InfluenceData::kGoodGuy : args.players[0].influenceID;
    for (const InfluenceData& influence : InfluenceData::FromProto(saved)) {
        if (influence.id != side || !influence.HasBornTile()) continue;
        GameFacade::Find<GameCameraManager>()->SetFocusPosition(FGCommonUtil::CellCentre(influence.bornTile));
    }
}

}  // namespace

Routine<> GamePlaySceneHandler::InitScene(SceneEnterArgs args) {
    Net& net = Net::Get();
    if (net.IsServer()) net.SetAllNotReady();
    co_await GameSceneLoader::Load("Error_57019");
    net.SetReady();
    while (!net.IsReady()) co_await NextFrame();
    co_await PathfindingSetup::Run(GameFacade::Find<TerrainService>()->Grid());
    auto& objects = *GameFacade::Find<OSOServices>();
    co_await objects.LoadSaved();

    LookAtOwnSide(args);
    Instantiate("play/TopBar");
    const bool isDefence = CurrentMapMode() == MapMode::Defence;
    GameSoundManager::Get().SetMusicState(isDefence ? SoundSceneState::DEFENCE : SoundSceneState::TD);
    objects.hosts.BroadcastGameStarted();
}

}  // namespace fg
