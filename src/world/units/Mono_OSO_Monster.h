#pragma once
#include "world/objects/containers/Mono_OSO_Container_Basic.h"

namespace fg {

/// What walks or flies and has a mind of its own.
class Mono_OSO_Monster : public Mono_OSO_Container_Basic {
  protected:
    void Install(OSOHost& host) override;
};

}  // namespace fg
