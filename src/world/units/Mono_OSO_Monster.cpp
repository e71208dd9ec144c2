#include "world/units/Mono_OSO_Monster.h"

#include "engine/objects/ComponentType.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/objects/OSOHost.h"
#include "world/units/OSO_CP_UnitAI.h"
#include "world/units/PhysicMove_Cp.h"
#include "world/units/UnitPathMove_Cp.h"
#include "world/units/Unit_AI_ShareData.h"

namespace fg {

void Mono_OSO_Monster::Install(OSOHost& host) {
    Mono_OSO_Container_Basic::Install(host);
    host.AddComponent<OSO_CP_AttackProperty>();
    if (IsEdited()) return;
    host.AddComponent<PhysicMove_Cp>();
    if (!IsMasterClient()) return;
    host.AddComponent<UnitPathMove_Cp>();
    host.AddComponent<Unit_AI_ShareData>();
    host.AddComponent<OSO_CP_UnitAI>();
}
REGISTER_COMPONENT(Mono_OSO_Monster);

}  // namespace fg
