#pragma once
#include <memory>
#include <vector>

#include "world/units/minds/UnitAIBehaviour.h"

namespace fg {

/// The kinds of minds, by the numbers that saves, scripts and creators of units use.
enum class MindType : int32_t {
    Wild = 0,           ///< fights whom it sees and runs from what hurts it
    Commanded = 1,      ///< does what its player says
    Marching = 9,       ///< goes where its attack order says and fights what is in the way
    Guarding = 11,      ///< stays at its post
    Standing = 12,      ///< never moves
    Accompanying = 13,  ///< stays with its hero
};

struct UnitAIBehaviourFactory {
    /// What such a mind does, the most important first.
    static std::vector<std::unique_ptr<UnitAIBehaviour>> Build(MindType type, Unit_AI_ShareData& unit);
};

}  // namespace fg
