#include "engine/objects/ComponentType.h"
#include "world/objects/Mono_OSO_Container_Build.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

/// Players are warned of it.
class OSO_CP_GoblinPortal final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override { Services().portals.Add(Host()); }
    void OnEnd() override { Services().portals.Remove(Host()); }
};

}  // namespace

/// Attackers come out of it.
class Mono_OSO_Goblin_Portal final : public Mono_OSO_Container_Build {
    void Install(OSOHost& host) override {
        Mono_OSO_Container_Build::Install(host);
        if (!IsEdited()) host.AddComponent<OSO_CP_GoblinPortal>();
    }
    bool IsInTheWay() const override { return false; }
};
REGISTER_COMPONENT(Mono_OSO_Goblin_Portal);

}  // namespace fg
