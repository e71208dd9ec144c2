#include "app/Game.h"

#include <nlohmann/json.hpp>

#include "app/ObjectCommands.h"
#include "app/StateReport.h"
#include "app/scenes/SceneHandlers.h"
#include "core/scene/GameFacade.h"
#include "data/meta/objects/ObjectTemplates.h"
#include "engine/drive/Drive.h"
#include "engine/files/Storage.h"
#include "engine/graphics/Window.h"
#include "engine/model/ModelPainter.h"
#include "engine/model/Models.h"
#include "input/GameCameraManager.h"
#include "input/GameInputService.h"
#include "lobby/LanRoomPlayerList.h"
#include "lobby/Mono_LanGameRoom_Player.h"
#include "net/NetSpawnRegistry.h"
#include "play/economy/ShareBB_ResourceStore.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "services/FileTroubles.h"
#include "services/StoragePaths.h"
#include "ui/widget/TextCheckClient.h"
#include "world/influence/GamePlayers.h"

namespace fg {
namespace {

constexpr const char* kKeys =
    "Dialogs\n"
    "    Back\n"
    "        Key Escape\n"
    "Window\n"
    "    FullScreen\n"
    "        Key F11\n";

void ShowIcon() {
    const ModelData* model = Models::Get().Find("Homebase_TD_Lv2");
    if (model && !Window::Get().IsHeadless()) Window::Get().SetIcon(PaintPortrait(*model, {.pixels = IVec2(64)}));
}

/// Where the player looks, and which tile was tapped last.
void TellView(nlohmann::json& state) {
    if (const auto* view = GameFacade::Find<GameCameraManager>()) {
        Vec3 focus = view->FocusPosition();
        state["camera"] = {
            {"focus", {focus.x, focus.z}}, {"size", view->GetOrthographicSize()}, {"yaw", view->GetYaw()}};
    }
    const auto* input = GameFacade::Find<GameInputService>();
    if (auto tile = input ? input->tapPicker.LastTile() : std::nullopt) state["tappedTile"] = {tile->x, tile->y};
}

/// Who is in the room before a game with friends.
void TellRoom(nlohmann::json& state) {
    const auto* room = GameFacade::Find<LanRoomPlayerList>();
    if (!room) return;
    auto& players = state["room"] = nlohmann::json::array();
    for (const Mono_LanGameRoom_Player* player : room->Players()) {
        players.push_back({{"name", player->NickName()},
                           {"faction", player->ChoiceInfluence()},
                           {"hero", player->HeroMetaID()},
                           {"towers", player->SyncChoiceTowerList()},
                           {"ready", player->IsReadyForStartGame()}});
    }
}

/// The running game's time and players, and what the own faction has.
void TellGame(nlohmann::json& state) {
    const auto* game = Mono_GamePlay_GlobalData::Current();
    auto* store = GameFacade::Find<ShareBB_ResourceStore>();
    if (!game || !store) return;
    auto& players = state["game"]["players"] = nlohmann::json::array();
    for (const auto& [uid, player] : GamePlayers::Current()->all) {
        players.push_back({{"name", player.nickName}, {"faction", player.influenceID}});
    }
    state["game"]["time"] = game->GameTimeForDisplay();
    state["game"]["day"] = game->GameDay();
    const ResourceAmounts& own = store->GetSelfEconomy().Value();
    state["game"]["gold"] = own.gold;
    state["game"]["wood"] = own.wood;
    state["game"]["life"] = own.life;
}

}  // namespace

Game::Game() : keys_(kKeys, "keys of the game"), scenes_(MakeSceneHandler) {
    ShowIcon();
    AddObjectTemplates();
    RegisterSpawnTemplates();
    TextCheckClient::settings = {.address = backend_.textCheck, .secret = backend_.textCheckSecret};
    Engine::Get().onQuit.Add(&dialogs_, &FGDialogManager::KeepWritten);  // the first to hear of it
    keys_.Find("Dialogs", "Back")->onStarted.Add(&dialogs_, [this](Vec2) {
        if (!scenes_.GiveUpLoading()) dialogs_.GoBack();
    });
    keys_.Find("Window", "FullScreen")->onStarted.Add(&settings_, [this](Vec2) {
        settings_.SetFullScreen(!settings_.IsFullScreen());
    });
    for (const char* folder : {StoragePaths::kRuntimeFolder, StoragePaths::kSavingFolder})
        Storage::Get().AddScratchFolder(folder);
    StartRoutine(&dialogs_, FileTroubles::Watch());
    Drive::Get().AddState([](nlohmann::json& state) { state["ready"] = SceneFlowState::Get().isSceneReady; });
    Drive::Get().AddState(TellView);
    Drive::Get().AddState(TellRoom);
    Drive::Get().AddState(TellGame);
    AddObjectCommands();
    AddStateReport();
}

Game::~Game() {
    GameFacade::DisposeManagers();
}

}  // namespace fg
