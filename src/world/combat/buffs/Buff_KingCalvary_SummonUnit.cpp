/*
 * Counts down the life of a called unit and, at the end, sends a healing projectile from it to its
 * king. The king's ID comes through SetTarget after the buff was added, the amount through
 * OnSource. If the unit is killed earlier, its buffs tick no more and nothing is sent.
 */
#include "core/scene/GameFacade.h"
#include "proto_game_core.pb.h"
#include "world/combat/DamageTarget.h"
#include "world/combat/buffs/Buff.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/projectiles/BulletSpawnNetSync.h"

namespace fg {

/// An undead that a king's grave stone has called. When its time is over, it gives its strength back to him.
class Buff_KingCalvary_SummonUnit final : public CountdownBuff {
  public:
    void SetTarget(uint32_t uniqueID) override { king_ = uniqueID; }
    bool Save(Proto_OSO_CP_Save_Buff_Each& record) const override {
        record.mutable_initext()->set_targetuniqueid(king_);
        record.set_ext_float1(heal_);
        return CountdownBuff::Save(record);
    }
    void Load(const Proto_OSO_CP_Save_Buff_Each& record) override {
        CountdownBuff::Load(record);
        king_ = record.initext().targetuniqueid();
        // Kept apart from Values(), which a load doesn't fill.
        heal_ = record.ext_float1();
    }

  protected:
    void OnSource(const OSOHost&) override { heal_ = std::nearbyint(Values().value); }
    void Finish() override {
        // Position and king are looked up before the base class requests the death, while the unit
        // is still there. Without a king it dies all the same, but no projectile flies.
        const Vec3 heart = Owner().Target() ? Owner().Target()->HitPos() : Vec3(0);
        const OSOHost* king = Owner().Services().hosts.GetHost(king_);
        CountdownBuff::Finish();
        auto* shots = GameFacade::Find<BulletSpawnNetSync>();
        if (!shots || !king || !king->Target()) return;
        shots->SendBulletInfo({.resName = "Bullet_KingCalvary_Heal",
                               .start = heart,
                               .end = king->Target()->HitPos(),
                               .aimTargetUniqueID = king_,
                               .hit = {.carryBuffMetaID = "Buff_KingCalvary_Healing", .ext = {heal_}}});
    }

  private:
    uint32_t king_ = 0;
    float heal_ = 0;
};
REGISTER_KIND(Buff, Buff_KingCalvary_SummonUnit, "KingCalvary_SummonUnit");

}  // namespace fg
