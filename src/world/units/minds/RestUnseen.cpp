#include "engine/frame/Clock.h"
#include "world/objects/OSOHost.h"
#include "world/units/DarkAgentSystem.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_IdleStand.h"

namespace fg {
namespace {

/// Stands when there is nothing else to do, and rests when nobody has seen it for a while.
class AIBehaviour_RestUnseen final : public UnitAIBehaviour {
    bool CanStart() override { return true; }
    void SwitchIn() override {
        constexpr float kAwake = 3;
        nextLook_ = Clock::Get().Now() + kAwake;
        SwitchToTask(stand_);
    }
    void Tick() override {
        constexpr float kInterval = 0.5f;
        UnitAIBehaviour::Tick();
        const double now = Clock::Get().Now();
        auto* dark = GameFacade::Find<DarkAgentSystem>();
        if (!dark || now < nextLook_) return;
        nextLook_ = now + kInterval;
        dark->AddAgent(Unit().Host());
    }

    UnitAITask_IdleStand stand_;
    double nextLook_ = 0;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_RestUnseen, "RestUnseen");

}  // namespace
}  // namespace fg
