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

void LanAdvertiser::Update() {
    const SceneFlowState& flow = SceneFlowState::Get();
    const std::vector<std::string> missing = LanJoinCheck::Get().MissingPlayers();
    const bool isOpen = flow.scene == SceneId::LAN_GAME_ROOM || !missing.empty();
    if (flow.isSceneReady && isOpen) {
        Net::Get().Advertise(LanHostInfo::Advertisement(missing));
    } else {
        Net::Get().Lan().StopAdvertising();
    }
}

}  // namespace fg
