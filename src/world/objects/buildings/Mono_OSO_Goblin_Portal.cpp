#include "engine/objects/ComponentType.h"
#include "engine/objects/Node.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Build.h"

namespace fg {
namespace {

/// Players are warned of it.
class OSO_CP_GoblinPortal final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override { Services().portals.Add(Host()); }
    void OnEnd() override { Services().portals.Remove(Host()); }
};

/// Nobody gets out of its mouth again; heroes know better than to go in.
class OSO_CP_PortalKillZone final : public OSOComponent {
  public:
    float TickInterval() const override { return 2; }
    void OnTick() override {
        TargetList inside;
        TargetQuery::InCircle(Root().Position(), GoblinPortalRegistry::kMouth, {.side = Container().ShiLi_Side()},
                              inside);
        for (const DamageTarget* enemy : inside) {
            if (!enemy->OSO_Type().unitInfo.IsHero()) enemy->Host().RequestDead(DeadReason::ReachedGoal);
        }
    }
};

}  // namespace

/// Attackers come out of it.
class Mono_OSO_Goblin_Portal final : public Mono_OSO_Container_Build {
    void Install(OSOHost& host) override {
        Mono_OSO_Container_Build::Install(host);
        host.AddComponent<OSO_CP_GoblinPortal>();
        if (IsMasterClient() && !IsEdited()) host.AddComponent<OSO_CP_PortalKillZone>();
    }
    bool IsInTheWay() const override { return false; }
};
REGISTER_COMPONENT(Mono_OSO_Goblin_Portal);

}  // namespace fg
