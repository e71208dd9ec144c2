#include "app/scenes/WelcomeSceneHandler.h"

#include "core/BackendSettings.h"
#include "core/GameSoundManager.h"
#include "dialogs/help/OkDialog.h"
#include "dialogs/market/MapBrowserDialog.h"
#include "engine/objects/Templates.h"
#include "services/ChannelManager.h"
#include "services/backend/RankScoreCache.h"
#include "services/backend/RemoteTableCache.h"
#include "services/backend/StatisticsRecordRequest.h"

namespace fg {
namespace {

Routine<> LoadRanks() {
    co_await RankScoreCache::Get().Load();
}

void GreetPlayer() {
    OkDialog::ShowOnFirstVisit();
    StatisticsRecordRequest::SendNewDeviceOnce();
}

}  // namespace

Routine<> WelcomeSceneHandler::InitScene(SceneEnterArgs) {
    GameSoundManager::Get().SetMusicState(SoundSceneState::OUT_GAME);
    Node* menu = Instantiate("start/MainMenu");
    IChannelAdapter& store = ChannelManager::Get().Adapter();
    if (store.IsLoggedIn()) {
        GreetPlayer();
    } else if (menu) {
        store.Initialise({menu, GreetPlayer});
    }

    // Nobody waits for these.
    if (!BackendSettings::Get().ranks.empty()) StartRoutine(&RankScoreCache::Get(), LoadRanks());
    if (BackendSettings::Get().HasMarket()) StartRoutine(&RemoteTableCache::Get(), MapBrowserDialog::Prefetch());
    co_return;
}

}  // namespace fg
