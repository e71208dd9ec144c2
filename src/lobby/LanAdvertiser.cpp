/*
 * Looks twice a second, while there is a port, whether others can join this device's game, and
 * advertises it or stops doing so.
 */
#include "lobby/LanAdvertiser.h"

#include "engine/net/Net.h"
#include "lobby/LanHostInfo.h"
#include "lobby/LanJoinCheck.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {

Routine<> LanAdvertiser::Watch() {
    constexpr float kInterval = 0.5f;  // real seconds
    while (true) {
        if (Net::Get().Port()) Update();
        co_await RealSeconds(kInterval);
    }
}

bool LanAdvertiser::IsOpen() {
    const bool isRoom = SceneFlowState::Get().scene == SceneId::LAN_GAME_ROOM;
    return Net::Get().Port() && (isRoom || !LanJoinCheck::Get().MissingPlayers().empty());
}

void LanAdvertiser::Update() {
    if (SceneFlowState::Get().isSceneReady && IsOpen()) {
        // In a room MissingPlayers is empty, which the advertisement takes as being for everybody.
        Net::Get().Advertise(LanHostInfo::Advertisement(LanJoinCheck::Get().MissingPlayers()));
    } else {
        Net::Get().Lan().StopAdvertising();
    }
}

}  // namespace fg
