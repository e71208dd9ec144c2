#pragma once
#include "world/objects/containers/Mono_OSO_Container_Basic.h"
#include "world/tracks/TrackLayer.h"

namespace fg {

/// A piece of track. It lies on the ground, where nobody can hurt it or bump into it; in the editor it is a thing like
/// any other.
class Mono_OSO_Track : public Mono_OSO_Container_Basic {
  protected:
    void InstallOn(OSOHost& host, TrackLayer OSOServices::*layer);
};

}  // namespace fg
