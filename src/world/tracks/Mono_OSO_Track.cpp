#include "world/tracks/Mono_OSO_Track.h"

#include "data/meta/MapMode.h"
#include "engine/objects/ComponentType.h"
#include "engine/physics/Collider.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/tracks/OSO_CP_Track.h"

namespace fg {
namespace {

/// Tower-defence maps have models of their own.
class TrackLooks final : public OSOComponent {
    void OnBegin(const OSOInitContext&) override {
        const bool isTD = CurrentMapMode() == MapMode::TD;
        Host().GetComponent<OSO_CP_Display>()->ShowModel((isTD ? "TD_" : "") + Container().MetaID(), Root().Yaw());
    }
};

}  // namespace

void Mono_OSO_Track::InstallOn(OSOHost& host, TrackLayer OSOServices::*layer) {
    if (IsEdited()) {
        Mono_OSO_Container_Basic::Install(host);
    } else {
        host.AddComponent<OSO_CP_Display>();
    }
    if (auto* collider = GetNode().Get<Collider>()) collider->SetEnabled(IsEdited());
    host.AddComponent<TrackLooks>();
    host.AddComponent<OSO_CP_Track>(layer);
}

class Mono_OSO_TrainTrack final : public Mono_OSO_Track {
    void Install(OSOHost& host) override { InstallOn(host, &OSOServices::rails); }
};
REGISTER_COMPONENT(Mono_OSO_TrainTrack);

class Mono_OSO_WaterPanelTrack final : public Mono_OSO_Track {
    void Install(OSOHost& host) override { InstallOn(host, &OSOServices::channels); }
};
REGISTER_COMPONENT(Mono_OSO_WaterPanelTrack);

}  // namespace fg
