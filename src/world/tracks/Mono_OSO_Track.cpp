#include "engine/objects/ComponentType.h"
#include "engine/physics/Collider.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/objects/containers/Mono_OSO_Container_Basic.h"
#include "world/tracks/OSO_CP_Track.h"

namespace fg {
namespace {

/// A piece of track. It lies on the ground, where nobody can hurt it or bump into it; in the editor it is a thing like
/// any other.
class TrackContainer : public Mono_OSO_Container_Basic {
  protected:
    void InstallOn(OSOHost& host, TrackLayer OSOServices::* layer) {
        if (IsEdited()) {
            Mono_OSO_Container_Basic::Install(host);
        } else {
            host.AddComponent<OSO_CP_Display>();
        }
        if (auto* collider = GetNode().Get<Collider>()) collider->SetEnabled(IsEdited());
        host.AddComponent<OSO_CP_Track>(layer);
    }
};

}  // namespace

class Mono_OSO_TrainTrack final : public TrackContainer {
    void Install(OSOHost& host) override { InstallOn(host, &OSOServices::rails); }
};
REGISTER_COMPONENT(Mono_OSO_TrainTrack);

class Mono_OSO_WaterPanelTrack final : public TrackContainer {
    void Install(OSOHost& host) override { InstallOn(host, &OSOServices::channels); }
};
REGISTER_COMPONENT(Mono_OSO_WaterPanelTrack);

}  // namespace fg
