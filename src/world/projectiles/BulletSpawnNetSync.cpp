#include "world/projectiles/BulletSpawnNetSync.h"

#include "core/pool/FGObjectPool.h"

namespace fg {

void BulletSpawnNetSync::SendBulletInfo(const BulletInfo& info) {
    ShootLocal(info);
}

void BulletSpawnNetSync::ShootLocal(const BulletInfo& info) {
    if (auto* bullet = FGObjectPool::Request<IBullet>("projectiles/" + info.resName)) bullet->Shoot(info);
}

}  // namespace fg
