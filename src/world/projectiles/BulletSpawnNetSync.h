#pragma once
#include <unordered_map>

#include "core/Common.h"
#include "engine/objects/Ref.h"
#include "world/projectiles/IBullet.h"

namespace engine {
class Node;
}

namespace fg {

class NetMessageRouter;

/// The scene's manager that lets projectiles fly, here and on all other peers:
///
///     GameFacade::Find<BulletSpawnNetSync>()->SendBulletInfo({.resName = "Arrow",
///                                                             .start = muzzle,
///                                                             .end = target.HitPos(),
///                                                             .aimTargetUniqueID = target.UniqueID(),
///                                                             .hit = hit});
class BulletSpawnNetSync final : public Trackable {
  public:
    explicit BulletSpawnNetSync(NetMessageRouter& router);

    /// On the host of the game.
    void SendBulletInfo(const BulletInfo& info);
    /// On this device alone; also where no game runs, for previews.
    static void ShootLocal(const BulletInfo& info);

  private:
    const Node* TemplateOf(Name shot);
    void OnReceiveBulletInfo(const std::string& payload);

    NetMessageRouter& router_;
    std::unordered_map<int32_t, const Node*> templates_;  ///< by the hash of their name; null for who has none
};

}  // namespace fg
