#pragma once
#include "data/meta/records/MetaRecord.h"

namespace fg {

/// What belongs to the map: walls, tracks, bridges, foundations, ruins and the traps of hills and water. Its amounts
/// are to be read as BuildItemMeta's.
class EnvBuildMeta final : public MetaRecord,
                           public IBuildSizeMeta,
                           public IOSOTypeMeta,
                           public IBuildLevelMeta,
                           public IMetaAlias,
                           public IEditorPaletteMeta,
                           public IAnAUpgradeMeta {
  public:
    std::string buildTag;
    int level = 0;
    int buildSizeX = 0, buildSizeY = 0;  ///< both odd or both even
    int sortOrder = 0;
    int editorTabDefence = 0, editorTabOther = 0;
    std::string aliasID1, aliasID2;
    float fowRange = 0;
    int maxBlood = 0;
    int buildTime = 0;

    // 0 or nothing for what doesn't attack
    int damage = 0;
    float cooldown = 0;
    float physicForcePower = 0;
    std::string attackRangeText;  ///< "5" or "3-6"
    float attackDuration = 0;

    int anaKind = 0;
    int anaBaseGold = 0, anaStepGold = 0, anaBaseHonor = 0, anaStepHonor = 0;
    int costGold = 0, costGoldTD = 0, costWood = 0, costStone = 0, costIron = 0;

    void Serialize(MetaPropertyReader& reader) override;

    /// From the nearest to the farthest.
    std::pair<float, float> AttackRange() const;

    IVec2 BuildSize() const override { return {buildSizeX, buildSizeY}; }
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
