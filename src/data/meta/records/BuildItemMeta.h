#pragma once
#include "data/meta/records/MetaRecord.h"

namespace fg {

/// One level of a building that fights: tower, trap, barracks, or a tower that a hero sets up. Fields that end in TD
/// count on tower-defence maps in place of those without it.
class BuildItemMeta final : public MetaRecord,
                            public IBuildSizeMeta,
                            public IOSOTypeMeta,
                            public IBuildLevelMeta,
                            public IMetaAlias,
                            public IEditorPaletteMeta,
                            public IAnAUpgradeMeta {
  public:
    float fowRange = 0;  ///< tiles that it uncovers
    int sortOrder = 0;
    int buildSize = 0;
    BuildType buildType = BuildType::None;
    std::string buildTag;
    int level = 0;
    int maxBlood = 0;
    int buildTime = 0;  ///< seconds; 0 for the usual time

    // A price; population and power are below 0 for what it takes
    int costGold = 0, costGoldTD = 0, costWood = 0, costStone = 0, costIron = 0;
    int population = 0, power = 0;
    // What it brings in a day, below 0 for its upkeep
    int maintainGold = 0, maintainWood = 0, maintainStone = 0, maintainIron = 0;
    // What each one that stands adds to the price of the next
    int extraGold = 0, extraGoldTD = 0, extraWood = 0, extraStone = 0, extraIron = 0;

    float cooldown = 0;
    float attackRange = 0, attackRangeTD = 0;
    float attackDuration = 0;
    int damage = 0;
    std::string carryBuff;  ///< what its hits leave behind
    bool isCanAttackFlyUnit = false;
    AttackKind attackType = AttackKind::None;

    int summonUnitNum = 0;
    float summonUnitGap = 0;
    std::string summonUnitMetaID;

    int editorTabDefence = 0, editorTabOther = 0;
    std::string aliasID1, aliasID2;
    int anaKind = 0;
    int anaBaseGold = 0, anaStepGold = 0, anaBaseHonor = 0, anaStepHonor = 0;

    void Serialize(MetaPropertyReader& reader) override;

    IVec2 BuildSize() const override;
    /// Towers and barracks stand on foundations there.
    bool IsTDLargeBuilding() const;
    Struct_OSO_Type OSOType() const override;
    const std::string& BuildTag() const override { return buildTag; }
    int Level() const override { return level; }
    const std::string& AliasID1() const override { return aliasID1; }
    const std::string& AliasID2() const override { return aliasID2; }
    int SortOrder() const override { return sortOrder; }
    int EditorTabDefence() const override { return editorTabDefence; }
    int EditorTabOther() const override { return editorTabOther; }
    ResourceAmounts AnABaseCost() const override;
    ResourceAmounts AnAStepCost() const override;
    int AnAKind() const override { return anaKind; }
};

}  // namespace fg
