#include "play/session/ComingWaves.h"

#include "engine/objects/ComponentType.h"
#include "world/time/GameClock.h"

namespace fg {

void ComingWaves::Forget() {
    const float now = GameClock::Now();
    std::vector<std::string> come;
    for (const auto& [uid, alert] : all) {
        if (alert.endGameTime < now) come.push_back(uid);
    }
    for (const std::string& uid : come) all.Remove(uid);
}

REGISTER_COMPONENT(ComingWaves);

}  // namespace fg
