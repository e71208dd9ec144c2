#include "core/scene/GameFacade.h"
#include "engine/frame/MainThread.h"
#include "engine/objects/ComponentType.h"
#include "world/map/PathfindingSetup.h"
#include "world/map/TerrainService.h"
#include "world/objects/Mono_OSO_Container_Build.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

/// Makes the water below it ground to walk on.
class OSO_CP_Bridge final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override { RenewWays(); }
    void OnEnd() override { RenewWays(); }

  private:
    /// Once for all that come or go in a frame.
    static void RenewWays() {
        static bool isAwaited = false;
        if (std::exchange(isAwaited, true)) return;
        MainThread::Get().Post([] {
            isAwaited = false;
            if (auto* terrain = GameFacade::Find<TerrainService>()) PathfindingSetup::RenewGround(terrain->Grid());
        });
    }
};

}  // namespace

/// Leads from shore to shore.
class Mono_OSO_Bridge_Wood final : public Mono_OSO_Container_Build {
    void Install(OSOHost& host) override {
        Mono_OSO_Container_Build::Install(host);
        if (!IsEdited()) host.AddComponent<OSO_CP_Bridge>();
    }
};
REGISTER_COMPONENT(Mono_OSO_Bridge_Wood);

}  // namespace fg
