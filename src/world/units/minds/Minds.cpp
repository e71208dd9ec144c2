/*
 * Chooses and builds what a mind is made of: a mind type gives an ordered list of names, each name
 * gives a registered behaviour, and those that the unit can use are kept in that order. The order
 * is the priority, so IdleStand, RestUnseen and MoveAround, which can always start, come last;
 * whatever stood behind them would get no turn.
 */
#include "world/units/minds/Minds.h"

#include "core/scene/MapMode.h"

namespace fg {
namespace {

using Names = std::vector<const char*>;

Names BehavioursOf(MindType type) {
    switch (type) {
        case MindType::Wild:
            return {"Skill", "Attack", "AttractedAttack", "AttackWall", "ChaseInView", "FleeOnBeaten", "RestUnseen"};
        case MindType::Commanded:
            return {"MoveToPlayerPos", "AttackSpecifiedTarget", "Attack",     "AttractedAttack",
                    "GuardPoint",      "MoveToGuardPoint",      "AttackWall", "IdleStand"};
        case MindType::Marching:
            // The mode is asked while the mind is built; a later change doesn't reach a mind that
            // exists.
            if (CurrentMapMode() == MapMode::TD)
                return {"Skill", "Attack", "AttractedAttack", "BreakThrough", "GetAcross", "March", "IdleStand"};
            return {"Skill",      "Attack",      "AttractedAttack", "BreakThrough", "GetAcross",
                    "AttackWall", "ChaseInView", "March",           "RestUnseen"};
        case MindType::Guarding:
            return {"Skill",      "Attack",       "AttractedAttack", "GuardPoint", "MoveToGuardPoint",
                    "AttackWall", "FleeOnBeaten", "IdleStand"};
        case MindType::Standing:
            return {"Attack", "AttractedAttack", "AttackWall", "IdleStand"};
        case MindType::Accompanying:
            return {"CatchUp",         "Skill",  "Attack",     "AttractedAttack",
                    "ChaseBesideHero", "Follow", "AttackWall", "IdleStand"};
    }
    // For a value without a case; the mind still gets something that can always start.
    FGLog::LogError("Error_27997: {}", static_cast<int>(type));
    return {"MoveAround"};
}

}  // namespace

std::vector<std::unique_ptr<UnitAIBehaviour>> UnitAIBehaviourFactory::Build(MindType type, Unit_AI_ShareData& unit) {
    std::vector<std::unique_ptr<UnitAIBehaviour>> mind;
    for (const char* name : BehavioursOf(type)) {
        auto behaviour = Kinds<UnitAIBehaviour>::Make(name);
        // Comes first, because IsPossible may ask the unit, as Skill does, and there is none
        // before Init.
        behaviour->Init(unit);
        if (behaviour->IsPossible()) mind.push_back(std::move(behaviour));
    }
    return mind;
}

}  // namespace fg
