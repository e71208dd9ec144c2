#include "engine/objects/ComponentType.h"
#include "world/objects/Mono_OSO_Container_Build.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/OSO_CP_BuildState.h"

namespace fg {
namespace {

/// Its faction lives as long as it stands.
class OSO_CP_Homebase final : public OSOComponent, public IBuildStateListener {
  public:
    void OnBegin(const OSOInitContext&) override { Services().index.Add(Host()); }
    void OnEnd() override { Services().index.Remove(Host()); }
    void OnInfluenceChanged() override { Services().index.MarkDirty(); }
    void OnBuildStateChanged(int state) override {
        if (state == OSO_CP_BuildState::kBuilt) Services().index.MarkDirty();
    }
};

}  // namespace

/// What a faction defends against attackers who tear down everything.
class Mono_OSO_Homebase_Defence : public Mono_OSO_Container_Build {
    void Install(OSOHost& host) override {
        Mono_OSO_Container_Build::Install(host);
        if (!IsEdited()) host.AddComponent<OSO_CP_Homebase>();
    }
};
REGISTER_COMPONENT(Mono_OSO_Homebase_Defence);

/// What a faction defends against attackers who only want to get in.
class Mono_OSO_Homebase_TD final : public Mono_OSO_Homebase_Defence {};
REGISTER_COMPONENT(Mono_OSO_Homebase_TD);

}  // namespace fg
