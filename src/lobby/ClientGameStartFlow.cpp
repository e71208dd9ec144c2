/*
 * Takes a guest along when the host starts the game. Behind the closed cover it asks the host
 * where it is, then follows it into the game, or returns to the LAN lobby with a message.
 */
#include "lobby/ClientGameStartFlow.h"

#include "core/FGLog.h"
#include "core/scene/GameFacade.h"
#include "engine/frame/Clock.h"
#include "engine/ui/text/Texts.h"
#include "lobby/LanJoinCheck.h"
#include "lobby/LanRoomPlayerList.h"
#include "ui/scene/SceneSwitchCover.h"
#include "ui/scene/SceneSwitcher.h"

namespace fg {

void ClientGameStartFlow::Begin() {
    StartRoutine(GameFacade::Find<LanRoomPlayerList>(), FollowHost());
}

Routine<> ClientGameStartFlow::FollowHost() {
    constexpr float kToLeaveTheRoom = 5;  // real seconds that the host may still be there
    co_await SceneSwitchCover::Close();

    const double end = Clock::Get().RealNow() + kToLeaveTheRoom;
    std::optional<LanJoinCheck::Answer> answer;
    // Asks at least once, and again only while the host answers from the room; a missing answer
    // ends the loop before the 5 seconds are over.
    do {
        answer = co_await LanJoinCheck::Get().AskHost(SceneSwitcher::kLongestLoading);
    } while (answer && answer->nowSceneType == SceneId::LAN_GAME_ROOM && Clock::Get().RealNow() < end);

    const bool isPlaying = answer && answer->nowSceneType == SceneId::RUNTIME;
    if (isPlaying && LanJoinCheck::FollowHost(*answer)) co_return;
    FGLog::LogError("Error_76456");
    SceneSwitcher::Get().GoToLanLobby(Texts::Get().Find("Manual/JoinFlow/StartWithoutYou"));
}

}  // namespace fg
