#pragma once
#include "core/pool/FG_Recyclable_Mono.h"
#include "engine/objects/ComponentType.h"

namespace fg {

/// Goes back to the pool some time after each hand-out.
class Mono_FG_AutoRecycleByTime : public FG_Recyclable_Mono {
  public:
    float recycleTime = 2;  ///< seconds, in its time (see GoesOnInPause)

    void On_RootGo_RequestFromPool() override;
    static void DescribeFields(Fields& fields);
};

}  // namespace fg
