#include "world/projectiles/BulletSpawnNetSync.h"

#include "core/pool/FGObjectPool.h"
#include "engine/objects/Templates.h"

namespace fg {

void BulletSpawnNetSync::SendBulletInfo(const BulletInfo& info) {
    ShootLocal(info);
}

void BulletSpawnNetSync::ShootLocal(const BulletInfo& info) {
    auto [known, isNew] = templates_.try_emplace(info.resName.Hash());
    if (isNew) known->second = Templates::Get().Find("projectiles/" + info.resName.Text());
    if (!known->second) return;
    if (auto* bullet = FGObjectPool::RequestByTemplate<IBullet>(*known->second)) bullet->Shoot(info);
}

}  // namespace fg
