#include "world/towers/TowerShot.h"

#include "core/scene/GameFacade.h"
#include "world/combat/DamageTarget.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/projectiles/BulletSpawnNetSync.h"

namespace fg {

void TowerShot::Fire(const OSO_CP_AttackProperty& tower, Vec3 muzzle, const DamageTarget& target) const {
    GameFacade::Find<BulletSpawnNetSync>()->SendBulletInfo({.resName = shot,
                                                            .start = muzzle,
                                                            .end = isAtGround ? target.Position() : target.HitPos(),
                                                            .aimTargetUniqueID = target.UniqueID(),
                                                            .hit = tower.CreateHitInfo()});
}

}  // namespace fg
