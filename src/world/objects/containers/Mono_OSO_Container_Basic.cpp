/*
 * Fills a host with what ordinary objects share, from strength and life to display, fog and the
 * ground they take up. Install runs once for each life, before the host begins, and the order of
 * its calls is the order in which the components begin. In the editor the parts for fighting,
 * buffs and fog are left out.
 */
#include "world/objects/containers/Mono_OSO_Container_Basic.h"

#include "data/meta/tables/ActorConfigTable.h"
#include "engine/objects/ComponentType.h"
#include "world/combat/DamageTarget.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/combat/StatusFx_Cp.h"
#include "world/combat/buffs/BuffManager_Cp.h"
#include "world/fog/FogOfWarManager.h"
#include "world/fog/FowActorStatusProvider.h"
#include "world/fog/FowSightComponent.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/Common_BB_TerrainTileInfo_Reference_Barren.h"
#include "world/objects/components/Common_BB_TerrainTileInfo_Reference_Occupy.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/objects/components/TapSelect_Cp.h"

namespace fg {

void Mono_OSO_Container_Basic::Install(OSOHost& host) {
    // What fights needs comes before what is seen: it begins with the object's strength and life.
    if (!IsEdited()) {
        host.AddComponent<OSO_CP_AnAInfo>();
        host.AddComponent<OSO_CP_Blood>();
        host.AddComponent<DamageTarget>();
    }
    host.AddComponent<StatusFx_Cp>();
    // Buffs exist only where the game is decided: a guest's object gets StatusFx_Cp without a
    // manager.
    if (!IsEdited() && IsMasterClient()) host.AddComponent<BuffManager_Cp>();
    const bool isBuilt = Quick_OSO_Type().category == Struct_OSO_Type::Category::Build;
    // In the game only buildings react to taps; in the editor units can be picked too.
    if (isBuilt || IsEdited()) host.AddComponent<TapSelect_Cp>();
    if (Common_BB_TerrainTileInfo_Reference_Occupy::IsNeededBy(Quick_OSO_Type(), MetaID(), IsEdited()))
        host.AddComponent<Common_BB_TerrainTileInfo_Reference_Occupy>();
    host.AddComponent<OSO_CP_Display>();
    if (!IsEdited() && FogOfWarManager::IsFogEnabled()) {
        host.AddComponent<FowSightComponent>();
        host.AddComponent<FowActorStatusProvider>();
    }
    const auto* area = ActorConfigTable::Get().TryGet<IAreaDiameterMeta>(MetaID());
    // The area is given as a diameter and handed on unhalved.
    if (area && area->AreaDiameter() > 0)
        host.AddComponent<Common_BB_TerrainTileInfo_Reference_Barren>(area->AreaDiameter());
}
REGISTER_COMPONENT(Mono_OSO_Container_Basic);

}  // namespace fg
