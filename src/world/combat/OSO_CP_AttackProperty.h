#pragma once
#include "world/combat/HitInfo.h"
#include "world/objects/OSOComponent.h"

namespace fg {

/// How an object attacks: by its record, its buffs and its levels. On every peer.
class OSO_CP_AttackProperty final : public OSOComponent {
  public:
    float AttackRange() const { return attackRange_; }  ///< tiles, from its middle to the target's edge
    float ViewRange() const { return viewRange_; }      ///< tiles
    float Cooldown() const;                             ///< seconds between two attacks
    float AttackDuration() const { return attackDuration_; }
    float PhysicForcePower() const { return physicForcePower_; }

    /// A hit as this object deals it now.
    HitInfo CreateHitInfo() const;
    /// Of heroes, whose level counts instead of their record.
    void SetStrength(int damage, float cooldown);

    void OnBegin(const OSOInitContext& context) override;

  private:
    float attackRange_ = 1;
    float viewRange_ = 0;
    float cooldown_ = 0;
    float attackDuration_ = 0;
    float physicForcePower_ = 0;
    int damage_ = 0;
    int damageAnA_ = 0;  ///< in the endless game
    Name carryBuff_;
};

}  // namespace fg
