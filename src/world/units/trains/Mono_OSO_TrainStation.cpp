#include "engine/objects/ComponentType.h"
#include "engine/objects/Node.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Build.h"
#include "world/units/trains/TrainStation.h"

namespace fg {
namespace {

class TrainStation_Cp final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override {
        Services().rails.AddStop(Host(), TrainStation::StopOf(Root().Position(), Root().Yaw()));
    }
    void OnEnd() override { Services().rails.Lift(Host()); }
};

}  // namespace

/// Supply trains stop before it.
class Mono_OSO_TrainStation final : public Mono_OSO_Container_Build {
    void Install(OSOHost& host) override {
        Mono_OSO_Container_Build::Install(host);
        host.AddComponent<TrainStation_Cp>();
    }
    bool IsInTheWay() const override { return true; }
};
REGISTER_COMPONENT(Mono_OSO_TrainStation);

}  // namespace fg
