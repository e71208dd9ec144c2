#pragma once
#include <memory>
#include <vector>

#include "data/schema/OSOInitDTO.h"
#include "world/units/minds/UnitAIBehaviour.h"

namespace fg {

struct UnitAIBehaviourFactory {
    /// What such a mind does, the most important first.
    static std::vector<std::unique_ptr<UnitAIBehaviour>> Build(MindType type, Unit_AI_ShareData& unit);
};

}  // namespace fg
