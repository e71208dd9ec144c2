#pragma once
#include "world/objects/containers/Mono_OSO_Container_Basic.h"

namespace fg {

/// A building.
class Mono_OSO_Container_Build : public Mono_OSO_Container_Basic {
  protected:
    void Install(OSOHost& host) override;
    /// Walkers have to go around it: not around traps, tracks and bridges.
    virtual bool IsInTheWay() const;
};

}  // namespace fg
