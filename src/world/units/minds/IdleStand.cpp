#include "world/units/minds/UnitAITask_IdleStand.h"

#include "world/units/minds/UnitAIBehaviour.h"

namespace fg {
namespace {

/// When there is nothing else to do.
class AIBehaviour_IdleStand final : public UnitAIBehaviour {
    bool CanStart() override { return true; }
    void SwitchIn() override { SwitchToTask(stand_); }

    UnitAITask_IdleStand stand_;
};
REGISTER_KIND(UnitAIBehaviour, AIBehaviour_IdleStand, "IdleStand");

}  // namespace
}  // namespace fg
