#pragma once
#include <string>

#include "engine/net/NetComponent.h"
#include "world/units/Arrivals.h"

namespace engine {
class Fields;
}

namespace fg {

/// Announces a unit that is called into the world: all peers see something where it will stand, and a moment later it
/// comes. Its looks are templates in assets/templates/net/, the heralds of Arrivals:
///
///     NetSync_BornUnit_Curse
///         + NetObject
///         + Mono_BornUnitAgent_Basic WaitTime=0.8 FX_OnStart=effects/Curse FX_OnEnd=effects/Dust
class Mono_BornUnitAgent_Basic final : public NetComponent, public IHerald {
  public:
    void OnStartClient() override;

    static void DescribeFields(Fields& fields);

  private:
    void FinishSpawn();
    void CreateUnit();

    float waitTime_ = 0;  ///< seconds
    std::string fxOnStart_, fxOnEnd_, sound_;
    int mostAttracted_ = 0;  ///< above 0 the unit is a decoy for so many enemies
};

}  // namespace fg
