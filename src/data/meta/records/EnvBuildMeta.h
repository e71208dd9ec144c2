#pragma once
#include "data/meta/records/BuildingMeta.h"

namespace fg {

/// What belongs to the map: walls, tracks, bridges, foundations, ruins and the traps of hills and water.
class EnvBuildMeta final : public BuildingMeta, public BuildPrice, public AnAUpgradeMeta {
  public:
    int buildSizeX = 0, buildSizeY = 0;  ///< both odd or both even

    // 0 or nothing for what doesn't attack
    int damage = 0;
    float cooldown = 0;
    float physicForcePower = 0;
    std::string attackRangeText;  ///< "5" or "3-6"
    float attackDuration = 0;

    void Serialize(MetaPropertyReader& reader) override;

    /// From the nearest to the farthest.
    std::pair<float, float> AttackRange() const;

    IVec2 BuildSize() const override { return {buildSizeX, buildSizeY}; }
    Struct_OSO_Type OSOType() const override;
};

}  // namespace fg
