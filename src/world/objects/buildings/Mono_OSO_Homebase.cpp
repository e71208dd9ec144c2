#include "data/meta/objects/Properties.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Node.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/OSO_CP_BuildState.h"
#include "world/objects/containers/Mono_OSO_Container_Build.h"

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

/// Heals wounded friends around it.
class OSO_CP_HomebaseHealing final : public OSOComponent {
  public:
    float TickInterval() const override { return 1; }
    void OnTick() override {
        constexpr float kRadius = 10;
        TargetList wounded;
        TargetQuery::InCircle(Root().Position(), kRadius,
                              {.side = Container().ShiLi_Side(),
                               .relation = TargetFilter::Relation::Ally,
                               .unitsOnly = true,
                               .woundedOnly = true},
                              wounded);
        TargetQuery::HitAll(wounded, {.attackerUniqueID = Container().UniqueID(),
                                      .attackerInfluenceID = Container().ShiLi_String(),
                                      .carryBuffMetaID = "Buff_Homebase_Healing"});
    }
};

/// Each enemy who gets in takes lives from its faction, and is gone.
class OSO_CP_HomebaseTD final : public OSOComponent {
  public:
    float TickInterval() const override { return 2; }
    void OnTick() override {
        constexpr float kRadius = 3;
        TargetList arrived;
        TargetQuery::InCircle(Root().Position(), kRadius, {.side = Container().ShiLi_Side()}, arrived);
        for (const DamageTarget* enemy : arrived) {
            auto& store =
                Services().properties.globalTable.GetOrCreate(Properties::StoreOf(Container().ShiLi_String()));
            ResourceAmounts amounts = store.Value();
            amounts.life -= enemy->Host().Property(Properties::kLoseLifeTD).value_or(0);
            store.SetValue(amounts);
            enemy->Host().RequestDead(DeadReason::ReachedGoal);
        }
    }
};

}  // namespace

/// What a faction defends against attackers who tear down everything.
class Mono_OSO_Homebase_Defence : public Mono_OSO_Container_Build {
  protected:
    void Install(OSOHost& host) override {
        Mono_OSO_Container_Build::Install(host);
        host.AddComponent<OSO_CP_Homebase>();
        if (!IsEdited() && IsMasterClient()) host.AddComponent<OSO_CP_HomebaseHealing>();
    }
};
REGISTER_COMPONENT(Mono_OSO_Homebase_Defence);

/// What a faction defends against attackers who only want to get in.
class Mono_OSO_Homebase_TD final : public Mono_OSO_Homebase_Defence {
    void Install(OSOHost& host) override {
        Mono_OSO_Homebase_Defence::Install(host);
        if (!IsEdited() && IsMasterClient()) host.AddComponent<OSO_CP_HomebaseTD>();
    }
};
REGISTER_COMPONENT(Mono_OSO_Homebase_TD);

}  // namespace fg
