#include "engine/frame/Clock.h"
#include "world/fog/FogOfWarManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/minds/UnitAIBehaviour.h"
#include "world/units/minds/UnitAITask_MoveToAimPos.h"

namespace fg {
namespace {

constexpr float kArrives = 2;  ///< tiles

/// Goes where its attack order says: first to the place that it names, then from one home base of the attacked faction
/// to the next, then to their portals.
class AIBehaviour_MarchToCommanderTarget final : public UnitAIBehaviour {
    bool CanStart() override {
        if (!Unit().attackOrder.isHaveData) return false;
        if (!IsOnTheWay()) ChooseNextGoal();
        return IsOnTheWay();
    }
    void SwitchIn() override {
        lastInLight_ = Clock::Get().Now();
        SwitchToTask(walk_);
    }
    void SwitchOut() override {
        Unit().Mover().SetHurrying(false);
        UnitAIBehaviour::SwitchOut();
    }
    /// Far gates are as near as close ones: an unseen unit hurries, and has found its place among the others again
    /// when it comes into the light.
    void Tick() override {
        constexpr float kUnseen = 2;
        const auto* fog = GameFacade::Find<FogOfWarManager>();
        const double now = Clock::Get().Now();
        if (!fog || fog->IsNearLight(Unit().Position())) lastInLight_ = now;
        Unit().Mover().SetHurrying(now - lastInLight_ >= kUnseen);
        UnitAIBehaviour::Tick();
    }

    bool IsAt(Vec3 place) const { return glm::distance(Unit().Position(), place) <= kArrives; }
    bool IsOnTheWay() const {
        return Unit().HasTarget(TargetSlot::MarchGoal) && !IsAt(Unit().GetTarget(TargetSlot::MarchGoal).GetPosition());
    }

    void ChooseNextGoal() {
        AttackOrderValue& order = Unit().attackOrder;
        Unit_AI_Target& goal = Unit().GetTarget(TargetSlot::MarchGoal);
        if (order.isHaveFirstPRIPos && !IsAt(order.firstPRIPos)) return goal.SetPosition(order.firstPRIPos);
        order.isHaveFirstPRIPos = false;
        if (const OSOHost* next = FindNextBuilding()) return goal.SetPosition(next->Root().Position());
        goal.Clear();
        order.isHaveData = false;
    }

    const OSOHost* FindNextBuilding() const {
        const OSOServices& objects = Unit().Services();
        const std::string& attacked = Unit().attackOrder.attackShiLi;
        for (const OSOHost* homebase : objects.index.GetHomebases(attacked)) {
            if (!IsAt(homebase->Root().Position())) return homebase;
        }
        for (const OSOHost* portal : objects.portals.GetPortals(attacked)) {
            if (!IsAt(portal->Root().Position())) return portal;
        }
        return nullptr;
    }

    double lastInLight_ = 0;
    UnitAITask_MoveToAimPos walk_{{.target = TargetSlot::MarchGoal, .arriveDistance = kArrives}};
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_MarchToCommanderTarget, "March");

}  // namespace
}  // namespace fg
