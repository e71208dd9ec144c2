#include "core/scene/GameFacade.h"
#include "world/combat/DamageTarget.h"
#include "world/combat/buffs/Buff.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/projectiles/BulletSpawnNetSync.h"

namespace fg {

/// An undead that a king's grave stone has called. When its time is over, it gives its strength back to him.
class Buff_KingCalvary_SummonUnit final : public Buff {
  public:
    void SetTarget(uint32_t uniqueID) override { king_ = uniqueID; }

  protected:
    void Finish() override {
        const Vec3 heart = Owner().Target() ? Owner().Target()->HitPos() : Vec3(0);
        const OSOHost* king = Owner().Services().hosts.GetHost(king_);
        const float heal = std::nearbyint(Values().value);
        Owner().RequestDead(DeadReason::Beaten);
        auto* shots = GameFacade::Find<BulletSpawnNetSync>();
        if (!shots || !king || !king->Target()) return;
        shots->SendBulletInfo({.resName = "Bullet_KingCalvary_Heal",
                               .start = heart,
                               .end = king->Target()->HitPos(),
                               .aimTargetUniqueID = king_,
                               .hit = {.carryBuffMetaID = "Buff_KingCalvary_Healing", .ext = {heal}}});
    }

  private:
    uint32_t king_ = 0;
};
REGISTER_KIND(Buff, Buff_KingCalvary_SummonUnit, "KingCalvary_SummonUnit");

}  // namespace fg
