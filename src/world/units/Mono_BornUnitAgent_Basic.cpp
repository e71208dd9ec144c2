#include "world/units/Mono_BornUnitAgent_Basic.h"

#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "engine/frame/Delays.h"
#include "engine/net/NetSession.h"
#include "engine/objects/ComponentType.h"
#include "render/FxSpawner.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/units/UnitTargetFinder_Cp.h"

namespace fg {

void Mono_BornUnitAgent_Basic::OnStartClient() {
    FxSpawner::SpawnAtPosition(fxOnStart_, GetNode().Position());
    Delays::Get().Call(waitTime_, this, &Mono_BornUnitAgent_Basic::FinishSpawn);
}

void Mono_BornUnitAgent_Basic::FinishSpawn() {
    FxSpawner::SpawnAtPosition(fxOnEnd_, GetNode().Position());
    FxSpawner::PlaySoundAt(sound_, GetNode().Position());
    if (IsServer()) CreateUnit();
}

void Mono_BornUnitAgent_Basic::CreateUnit() {
    auto& objects = *GameFacade::Find<OSOServices>();
    OSOHost* unit = objects.arrivals.Bring(GetNode());
    if (unit && mostAttracted_ > 0) unit->AddComponent<UnitTargetFinder_Cp>(mostAttracted_);
    const uint32_t netID = NetId();
    FGObjectPool::Recycle(this);
    objects.net.Unspawn(netID);
}

void Mono_BornUnitAgent_Basic::DescribeFields(Fields& fields) {
    fields.Add("WaitTime", &Mono_BornUnitAgent_Basic::waitTime_);
    fields.Add("FX_OnStart", &Mono_BornUnitAgent_Basic::fxOnStart_);
    fields.Add("FX_OnEnd", &Mono_BornUnitAgent_Basic::fxOnEnd_);
    fields.Add("SoundFX", &Mono_BornUnitAgent_Basic::sound_);
    fields.Add("MaxAttractUnitNum", &Mono_BornUnitAgent_Basic::mostAttracted_);
}
REGISTER_COMPONENT(Mono_BornUnitAgent_Basic);

}  // namespace fg
