#include "world/units/PhysicMove_Cp.h"

#include "core/FGCommonUtil.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/records/UnitMeta.h"
#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/combat/DamageTarget.h"
#include "world/map/TerrainService.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/units/OSO_CP_UnitAI.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {

void PhysicMove_Cp::AddInstantForce(Vec3 force, const std::string& influenceID) {
    constexpr float kFastest = 15;  // tiles a second
    const auto type = static_cast<UnitMeta::PhysicType>(Host().Property(Properties::kPhysicType).value_or(0));
    if (isThrown_ || Host().IsDead() || type != UnitMeta::PhysicType::Pushable) return;
    isThrown_ = true;
    velocity_ = force / std::max(Host().Property(Properties::kPhysicWeight).value_or(1), 0.1f);
    velocity_ *= std::min(1.0f, kFastest / std::max(glm::length(velocity_), 0.01f));
    Host().Target()->SetLastAttacker(influenceID);
    Host().GetComponent<OSO_CP_UnitAI>()->Pause();
    Host().GetComponent<UnitPathMove_Cp>()->DisablePathAgents();
    Wake();
}

void PhysicMove_Cp::OnTick() {
    constexpr float kGravity = 20;
    if (!isThrown_) return;
    const float seconds = Clock::Get().Delta();
    velocity_.y -= kGravity * seconds;
    const Vec3 here = Root().Position();
    Vec3 next = here + velocity_ * seconds;
    const TileInfo* tile = Services().terrain.Grid().TryGetTile(FGCommonUtil::CellKey(next));
    if (!tile || tile->IsHill() || tile->IsTree()) {  // it bounces off
        velocity_.x = velocity_.z = 0;
        next = Vec3(here.x, next.y, here.z);
    }
    Root().SetPosition({next.x, std::max(next.y, 0.0f), next.z});
    if (next.y <= 0) Land();
}

void PhysicMove_Cp::Land() {
    isThrown_ = false;
    const Vec3 place = Root().Position();
    const TileInfo* tile = Services().terrain.Grid().TryGetTile(FGCommonUtil::CellKey(place));
    if (tile && tile->IsWater()) {
        FxSpawner::SpawnAtPosition("effects/Splash", place);
        FxSpawner::PlaySoundAt("Audio_Dead_InWater", place);
        return Host().RequestDead(DeadReason::Drowned);
    }
    Host().GetComponent<UnitPathMove_Cp>()->EnablePathAgents();
    Host().GetComponent<OSO_CP_UnitAI>()->Resume();
}

}  // namespace fg
