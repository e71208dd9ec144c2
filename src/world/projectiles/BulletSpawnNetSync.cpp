#include "world/projectiles/BulletSpawnNetSync.h"

#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "data/schema/MessageIO.h"
#include "engine/objects/Templates.h"
#include "net/NetMessageRouter.h"
#include "proto_main_game_gameplay.pb.h"

namespace fg {
namespace {

constexpr uint8_t kRouteBulletInfo = 10;

std::string PathOf(const std::string& shot) {
    return "projectiles/" + shot;
}

}  // namespace

BulletSpawnNetSync::BulletSpawnNetSync(NetMessageRouter& router) : router_(router) {
    router_.RegisterHandler(kRouteBulletInfo, this, &BulletSpawnNetSync::OnReceiveBulletInfo);
}

/// Without the hit, for only the host's projectiles hurt; but all show how wide it is.
void BulletSpawnNetSync::SendBulletInfo(const BulletInfo& info) {
    ShootLocal(info);
    if (!router_.HasRemoteClients()) return;
    Proto_GamePlay_BulletInfo message;
    message.set_resname(info.resName.Text());
    message.set_duration(info.duration);
    message.set_startx(info.start.x);
    message.set_starty(info.start.y);
    message.set_startz(info.start.z);
    message.set_endx(info.end.x);
    message.set_endy(info.end.y);
    message.set_endz(info.end.z);
    message.set_aimtarget_uniqueid(info.aimTargetUniqueID);
    if (info.hit.ext[0] != 0) message.mutable_hitinfo()->set_ext_float_1(info.hit.ext[0]);
    router_.Send(kRouteBulletInfo, WriteMessage(message));
}

void BulletSpawnNetSync::OnReceiveBulletInfo(const std::string& payload) {
    Proto_GamePlay_BulletInfo message;
    if (!ReadMessage(payload, message, "shot") || !Templates::Get().Has(PathOf(message.resname()))) return;
    const BulletInfo info{.resName = message.resname(),
                          .start = {message.startx(), message.starty(), message.startz()},
                          .end = {message.endx(), message.endy(), message.endz()},
                          .aimTargetUniqueID = message.aimtarget_uniqueid(),
                          .duration = message.duration(),
                          .hit = {.ext = {message.hitinfo().ext_float_1()}}};
    const Vec3 sum = info.start + info.end;
    if (std::isfinite(sum.x + sum.y + sum.z + info.duration + info.hit.ext[0])) ShootLocal(info);
}

/// Found without putting its path together each time.
const Node* BulletSpawnNetSync::TemplateOf(Name shot) {
    auto [known, isNew] = templates_.try_emplace(shot.Hash());
    if (isNew) known->second = Templates::Get().Find(PathOf(shot.Text()));
    return known->second;
}

void BulletSpawnNetSync::ShootLocal(const BulletInfo& info) {
    auto* shots = GameFacade::Find<BulletSpawnNetSync>();
    const Node* original = shots ? shots->TemplateOf(info.resName) : Templates::Get().Find(PathOf(info.resName.Text()));
    auto* bullet = original ? FGObjectPool::RequestByTemplate<IBullet>(*original) : nullptr;
    if (bullet) bullet->Shoot(info);
}

}  // namespace fg
