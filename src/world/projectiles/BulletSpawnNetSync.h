#pragma once
#include <unordered_map>

#include "core/Common.h"
#include "engine/objects/Ref.h"
#include "world/projectiles/IBullet.h"

namespace engine {
class Node;
}

namespace fg {

/// The scene's manager that lets projectiles fly, here and on all other peers:
///
///     GameFacade::Find<BulletSpawnNetSync>()->SendBulletInfo({.resName = "Arrow",
///                                                             .start = muzzle,
///                                                             .end = target.HitPos(),
///                                                             .aimTargetUniqueID = target.UniqueID(),
///                                                             .hit = hit});
class BulletSpawnNetSync final : public Trackable {
  public:
    /// By who decides for the shooter.
    void SendBulletInfo(const BulletInfo& info);
    /// On this device alone.
    void ShootLocal(const BulletInfo& info);

  private:
    std::unordered_map<int32_t, const Node*> templates_;  ///< by the hash of their name; null for who has none
};

}  // namespace fg
