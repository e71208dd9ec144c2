#pragma once
#include "data/meta/records/BuildingMeta.h"

namespace fg {

/// One level of a building that fights: tower, trap, barracks, or a tower that a hero sets up. Fields that end in TD
/// count on tower-defence maps in place of those without it.
class BuildItemMeta final : public BuildingMeta, public BuildAmounts, public AnAUpgradeMeta {
  public:
    int buildSize = 0;
    BuildType buildType = BuildType::None;

    float cooldown = 0;  ///< seconds between two attacks
    float attackRange = 0, attackRangeTD = 0;
    float attackDuration = 0;  ///< seconds of each; where a clip paces it, as long as that, with the rising of a trap
    int damage = 0;
    std::string carryBuff;  ///< what its hits leave behind
    bool isCanAttackFlyUnit = false;
    AttackKind attackType = AttackKind::None;

    int summonUnitNum = 0;
    float summonUnitGap = 0;
    std::string summonUnitMetaID;

    void Serialize(MetaPropertyReader& reader) override;

    IVec2 BuildSize() const override;
    /// Towers and barracks stand on foundations there.
    bool IsTDLargeBuilding() const;
    /// Players take it into a game: every kind of building once. The higher levels are built upon it.
    bool CanBeCarried() const { return level == 1 && buildType != BuildType::Summon; }
    Struct_OSO_Type OSOType() const override;
};

}  // namespace fg
