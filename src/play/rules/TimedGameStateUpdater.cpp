#include "play/rules/TimedGameStateUpdater.h"

#include "engine/frame/Clock.h"
#include "play/session/Mono_GamePlay_GlobalData.h"

namespace fg {

void TimedGameStateUpdater::ServerCleanup() {
    constexpr double kInterval = 2;
    auto* game = Mono_GamePlay_GlobalData::Current();
    if (!game || Clock::Get().Now() < next_) return;
    next_ = Clock::Get().Now() + kInterval;
    std::vector<std::string> ended;
    for (const auto& [uid, alert] : game->syncDic_WaveAlertInfo) {
        if (alert.endGameTime < game->GameTimeSinceLevelLoad()) ended.push_back(uid);
    }
    for (const std::string& uid : ended) game->syncDic_WaveAlertInfo.Remove(uid);
}

}  // namespace fg
