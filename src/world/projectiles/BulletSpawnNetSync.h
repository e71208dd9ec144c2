#pragma once
#include "core/Common.h"
#include "engine/objects/Ref.h"
#include "world/projectiles/IBullet.h"

namespace fg {

/// The scene's manager that lets projectiles fly, here and on all other peers:
///
///     GameFacade::Find<BulletSpawnNetSync>()->SendBulletInfo({.resName = "Arrow", .start = muzzle, .end =
///     target.HitPos(),
///                                                             .aimTargetUniqueID = target.UniqueID(), .hit = hit});
class BulletSpawnNetSync final : public Trackable {
  public:
    /// By who decides for the shooter.
    void SendBulletInfo(const BulletInfo& info);
    /// On this device alone.
    void ShootLocal(const BulletInfo& info);
};

}  // namespace fg
