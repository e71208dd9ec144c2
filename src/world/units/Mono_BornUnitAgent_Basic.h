#pragma once
#include <string>

#include "data/schema/OSOInitDTO.h"
#include "engine/net/Remote.h"

namespace engine {
class Fields;
}

namespace fg {

class OSOHost;
class OSOServices;

/// Announces a unit that is called into the world: all peers see something where it will stand, and a moment later it
/// comes. Its looks are templates in assets/templates/net/:
///
///     NetSync_BornUnit_Curse
///         + NetObject
///         + Mono_BornUnitAgent_Basic WaitTime=0.8 FX_OnStart=effects/Curse FX_OnEnd=effects/Dust
class Mono_BornUnitAgent_Basic final : public NetComponent {
  public:
    /// On the host. `onUnitCreated` may give it orders, as following a hero.
    static void ServerOnly_Start(OSOServices& objects, const std::string& agentTemplate, OSOCreateBatchRecord unit,
                                 Callback<OSOHost&> onUnitCreated = {});

    static void DescribeFields(Fields& fields);

  private:
    void DoStartPlayEffect();
    void FinishSpawn();
    void CreateUnit();

    float waitTime_ = 0;  ///< seconds
    std::string fxOnStart_, fxOnEnd_, sound_;
    int mostAttracted_ = 0;  ///< above 0 the unit is a decoy for so many enemies

    Remote<> start_{this, &Mono_BornUnitAgent_Basic::DoStartPlayEffect};
    Ref<OSOServices> objects_;
    OSOCreateBatchRecord unit_;
    Callback<OSOHost&> onUnitCreated_;
};

}  // namespace fg
