#pragma once
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

/// An ordinary scene object: can be hurt, seen and removed.
class Mono_OSO_Container_Basic : public Mono_OSO_Container_Core {
  protected:
    void Install(OSOHost& host) override;
};

}  // namespace fg
