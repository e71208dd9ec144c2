/*
 * Adds to the basic object what a building does. Install lets the base class go first, so
 * strength, life and display begin before anything here, and in the editor it stops after that. Of
 * the rest, some come with each building and others depend on its type, on the map mode or on the
 * component's own IsNeededBy.
 */
#include "world/objects/containers/Mono_OSO_Container_Build.h"

#include "core/scene/MapMode.h"
#include "data/meta/objects/Properties.h"
#include "engine/objects/ComponentType.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/combat/OSO_CP_SceneIcon.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/BuildingWorkState_Cp.h"
#include "world/objects/components/OSO_CP_BuildState.h"
#include "world/objects/components/OSO_CP_EconomyEffectMarker.h"
#include "world/objects/components/OSO_CP_EconomyEnhance.h"
#include "world/objects/components/OSO_CP_Obstacle.h"
#include "world/objects/components/OSO_CP_RepairState.h"
#include "world/objects/components/OSO_CP_Turning.h"
#include "world/objects/components/OSO_CP_UnitSummoner.h"

namespace fg {

void Mono_OSO_Container_Build::Install(OSOHost& host) {
    Mono_OSO_Container_Basic::Install(host);
    if (IsEdited()) return;
    host.AddComponent<OSO_CP_BuildState>();
    host.AddComponent<BuildingWorkState_Cp>();
    host.AddComponent<OSO_CP_EconomyEffectMarker>();
    if (Quick_OSO_Type().attackType != AttackKind::None) host.AddComponent<OSO_CP_AttackProperty>();
    if (IsInTheWay()) host.AddComponent<OSO_CP_Obstacle>();
    if (CurrentMapMode() == MapMode::Defence) host.AddComponent<OSO_CP_RepairState>();
    if (OSO_CP_EconomyEnhance::IsNeededBy(host)) host.AddComponent<OSO_CP_EconomyEnhance>();
    if (OSO_CP_SceneIcon::IsNeededBy(host)) host.AddComponent<OSO_CP_SceneIcon>();
    if (OSO_CP_Turning::IsNeededBy(host)) host.AddComponent<OSO_CP_Turning>();
    if (OSO_CP_UnitSummoner::IsNeededBy(host)) host.AddComponent<OSO_CP_UnitSummoner>();
}

bool Mono_OSO_Container_Build::IsInTheWay() const {
    const BuildType type = Quick_OSO_Type().Quick_BuildType();
    // Whatever isn't named here blocks the way, so a new BuildType is an obstacle until it is
    // excluded. Subclasses can decide otherwise, as Install asks through this virtual method.
    return type != BuildType::Env && type != BuildType::Trap;
}
REGISTER_COMPONENT(Mono_OSO_Container_Build);

}  // namespace fg
