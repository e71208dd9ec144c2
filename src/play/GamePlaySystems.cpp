#include "play/GamePlaySystems.h"

#include "core/scene/GameFacade.h"
#include "core/scene/SceneTicks.h"
#include "play/session/Mono_GamePlay_GlobalData.h"

namespace fg {

Routine<> GamePlaySystems::StartSystems() {
    auto& ticks = *GameFacade::Find<SceneTicks>();
    ticks.Add(TickStep::TimedState, Mono_GamePlay_GlobalData::Current(), &Mono_GamePlay_GlobalData::TickGameTime);
    co_await NextFrame();
}

}  // namespace fg
