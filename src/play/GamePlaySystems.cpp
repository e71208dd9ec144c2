#include "play/GamePlaySystems.h"

#include "core/scene/GameFacade.h"
#include "core/scene/SceneTicks.h"
#include "data/meta/MapMode.h"
#include "engine/net/Net.h"
#include "input/GameInputService.h"
#include "net/NetMessageRouter.h"
#include "play/build/PaidBuildOrders.h"
#include "play/deeds/Deed.h"
#include "play/economy/EconomyCostChecker.h"
#include "play/heroes/HeroAttackTargetSelect.h"
#include "play/heroes/HeroServerManager.h"
#include "play/rules/KillRewards.h"
#include "play/rules/MapStatisticsSession.h"
#include "play/rules/RebuildSystem.h"
#include "play/rules/RepairSystem.h"
#include "play/rules/RewardFlyDisplay.h"
#include "play/rules/TimedGameStateUpdater.h"
#include "play/rules/WinLoseSystem.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "play/session/ScriptedCamera.h"
#include "play/session/ServerPlayerRegistry.h"
#include "play/session/TalkBarSpawner.h"
#include "render/RouteMessageHandler.h"
#include "script/LuaEnvSetup.h"
#include "ui/framework/popups/FloatingToast.h"
#include "world/influence/InfluenceManager.h"
#include "world/map/BridgeWays.h"
#include "world/map/TerrainService.h"
#include "world/objects/OSOServices.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/units/GoblinTotemSpawnerSet.h"

namespace fg {
namespace {

std::optional<PlayerVo> PlayerAt(const NetConnection& connection) {
    const std::string& uid = GameFacade::Find<ServerPlayerRegistry>()->GetPlayerUid(connection.Id());
    const PlayerVo* player = Mono_GamePlay_GlobalData::Current()->syncDic_PlayerInfo.Find(uid);
    return player ? std::optional(*player) : std::nullopt;
}

}  // namespace

Routine<> GamePlaySystems::StartSystems() {
    GameFacade::Create<BridgeWays>(GameFacade::Find<TerrainService>()->Grid());
    GameFacade::Create<BulletSpawnNetSync>(*GameFacade::Find<NetMessageRouter>());
    GameFacade::Create<WinLoseSystem>(*GameFacade::Find<NetMessageRouter>());
    GameFacade::Create<KillRewards>(*GameFacade::Find<NetMessageRouter>());
    GameFacade::Create<RewardFlyDisplay>(*GameFacade::Find<NetMessageRouter>());
    GameFacade::Create<TalkBarSpawner>(*GameFacade::Find<NetMessageRouter>());
    auto& ticks = *GameFacade::Find<SceneTicks>();
    auto& camera = GameFacade::Create<ScriptedCamera>(*GameFacade::Find<NetMessageRouter>());
    ticks.Add(TickStep::Camera, &camera, &ScriptedCamera::Tick);
    ticks.Add(TickStep::TimedState, Mono_GamePlay_GlobalData::Current(), &Mono_GamePlay_GlobalData::TickGameTime);
    auto& deeds = GameFacade::Create<Deeds>(Net::Get(), PlayerAt);
    deeds.SetPayer(GameFacade::Find<EconomyCostChecker>());
    deeds.onRefused.Add(&deeds, [](const std::string& reason) { FloatingToast::ShowProblem(reason); });
    GameFacade::Create<RebuildSystem>();
    if (CurrentMapMode() == MapMode::Defence)
        ticks.Add(TickStep::Repair, &GameFacade::Create<RepairSystem>(), &RepairSystem::Tick);
    auto& building = GameFacade::Create<BuildModeController>(std::make_unique<PaidBuildOrders>());
    ticks.Add(TickStep::BuildMode, &building, &BuildModeController::Tick);
    if (Net::Get().IsServer()) {
        auto& totems = GameFacade::Create<GoblinTotemSpawnerSet>(*GameFacade::Find<OSOServices>(),
                                                                 *GameFacade::Find<InfluenceManager>());
        ticks.Add(TickStep::TileSearch, &totems, &GoblinTotemSpawnerSet::Tick);
        const SceneEnterArgs& args = SceneFlowState::Get().enterArgs;
        if (MapStatisticsSession::IsCounted(args)) {
            auto& statistics = GameFacade::Create<MapStatisticsSession>(args);
            ticks.Add(TickStep::SaveFile, &statistics, &MapStatisticsSession::Tick);
            GameFacade::Find<WinLoseSystem>()->onOwnResult.Add(
                Callback<bool>(&statistics, &MapStatisticsSession::Finish));
        }
        auto& alerts = GameFacade::Create<TimedGameStateUpdater>();
        ticks.Add(TickStep::TimedState, &alerts, &TimedGameStateUpdater::ServerCleanup);
        auto& scripts = GameFacade::Create<LuaEnvSetup>();
        ticks.Add(TickStep::Script, &scripts, &LuaEnvSetup::Tick);
        GameFacade::Find<WinLoseSystem>()->askScripts = [&scripts](const std::string& side, bool isWin) {
            return scripts.GlobalContainer() && scripts.GlobalContainer()->Call(isWin ? "OnWin" : "OnLose", {side});
        };
        auto& heroes = GameFacade::Create<HeroServerManager>(*GameFacade::Find<OSOServices>());
        ticks.Add(TickStep::HeroControl, &heroes, &HeroServerManager::Tick);
    }
    GameFacade::Find<GameInputService>()->tapPicker.SetCommander(GameFacade::Create<HeroAttackTargetSelect>());
    GameFacade::Create<RouteMessageHandler>(*GameFacade::Find<NetMessageRouter>());
    co_await NextFrame();
}

}  // namespace fg
