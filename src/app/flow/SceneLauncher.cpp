#include "app/flow/SceneLauncher.h"

#include "app/flow/SceneSwitcher.h"
#include "services/AccountStore.h"

namespace fg {

void SceneLauncher::StartSinglePlay(std::shared_ptr<const MapProjectRecord> map, const std::string& savePath) {
    const AccountStore& account = AccountStore::Get();
    PlayerVo player{.uid = account.AccountId(),
                    .influenceID = "Default_GoodGuy",
                    .nickName = account.NickName(),
                    .carryTowerArray = account.TowerChoice(),
                    .heroMetaID = account.HeroMetaId()};
    SceneSwitcher::Get().GoToGamePlay({.mapProject = std::move(map),
                                       .savePath = savePath,
                                       .mode = SceneFlowState::Get().enterArgs.mode,
                                       .isFreshStart = savePath.empty(),
                                       .recordsProgress = true,
                                       .players = {std::move(player)}},
                                      true);
}

}  // namespace fg
