#include "lobby/SceneLauncher.h"

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/net/Net.h"
#include "lobby/LanHostInfo.h"
#include "lobby/LanRoomPlayerList.h"
#include "lobby/Mono_LanGameRoom_Player.h"
#include "services/AccountStore.h"
#include "services/maps/FileStores.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/published/LocalModStore.h"
#include "ui/popups/MessageDialog.h"
#include "ui/scene/SceneSwitcher.h"

namespace fg {
namespace {

/// With what guests have to be told of the map.
SceneEnterArgs ArgsFor(SceneLauncher::Map map, EnterMode mode) {
    FileStores::Open();
    return {.mapProject = map,
            .mode = mode,
            .isFreshStart = true,
            .previewImage = map->PreviewBytes().value_or(""),
            .authorName = FGCommonUtil::NameOrAnonymous(GameFacade::Find<LocalModStore>()->AuthorOf(*map))};
}

}  // namespace

void SceneLauncher::StartSinglePlay(Map map, const std::string& savePath) {
    SceneSwitcher::Get().GoToGamePlay({.mapProject = std::move(map),
                                       .savePath = savePath,
                                       .mode = SceneFlowState::Get().enterArgs.mode,
                                       .isFreshStart = savePath.empty(),
                                       .recordsProgress = true,
                                       .players = {AccountStore::Get().AsPlayer()}},
                                      true);
}

void SceneLauncher::StartLanHost(Map map, const std::string& savePath, Callback<> onFail, EnterMode mode) {
    Net& net = Net::Get();
    const bool isNew = !net.IsServer();  // while a map is edited, all that stands on it belongs to a session already
    if (isNew) net.StartHost();
    if (!net.OpenToOthers(LanHostInfo::kDefaultPort)) {
        if (isNew) net.Stop();
        return MessageDialog::ShowLocalized("Manual/JoinFlow/HostFailed", std::move(onFail));
    }
    if (savePath.empty()) return OpenRoom(std::move(map), mode);
    SceneEnterArgs args = ArgsFor(std::move(map), mode);
    args.savePath = savePath;
    args.isFreshStart = false;
    SceneSwitcher::Get().GoToGamePlay(std::move(args), false);
}

void SceneLauncher::OpenRoom(Map map, EnterMode mode) {
    SceneSwitcher::Get().GoToLanRoom(ArgsFor(std::move(map), mode));
}

void SceneLauncher::StartLanGameFromRoom() {
    const auto* room = GameFacade::Find<LanRoomPlayerList>();
    if (!room || !Net::Get().IsServer()) return;
    SceneEnterArgs args = SceneFlowState::Get().enterArgs;
    for (const Mono_LanGameRoom_Player* player : room->Players()) args.players.push_back(player->ToPlayer());
    SceneSwitcher::Get().GoToGamePlay(std::move(args), false);
}

}  // namespace fg
