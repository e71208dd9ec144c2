#include "app/scenes/SingleMapSceneHandler.h"

#include "core/GameSoundManager.h"
#include "core/scene/GameFacade.h"
#include "dialogs/campaign/CampaignLevelMap.h"
#include "dialogs/campaign/LevelMapTransition.h"
#include "engine/objects/Templates.h"
#include "input/GameInputService.h"
#include "input/LevelMapCamera.h"
#include "services/FirstTimeFlags.h"
#include "services/maps/FileStores.h"

namespace fg {

Routine<> SingleMapSceneHandler::InitScene(SceneEnterArgs) {
    FileStores::Open();
    GameFacade::Create<LevelMapCamera>(GameFacade::Create<GameInputService>());
    GameFacade::Create<CampaignLevelMap>();
    GameSoundManager::Get().SetMusicState(SoundSceneState::OUT_GAME);
    if (FirstTimeFlags::IsFirstTime(Introduction::CampaignMap)) {
        FirstTimeFlags::MarkDone(Introduction::CampaignMap);
        Instantiate("campaign/FirstEnter");
    } else {
        LevelMapTransition::ShowBoard();
        Instantiate("campaign/Overlay");
    }
    co_return;
}

}  // namespace fg
