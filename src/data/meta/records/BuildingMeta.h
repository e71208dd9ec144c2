#pragma once
#include "data/meta/records/MetaRecord.h"

namespace fg {

/// One level of a building, whatever it is for.
class BuildingMeta : public MetaRecord,
                     public IBuildSizeMeta,
                     public IOSOTypeMeta,
                     public IBuildLevelMeta,
                     public IMetaAlias,
                     public IEditorPaletteMeta {
  public:
    float fowRange = 0;  ///< tiles that it uncovers
    int sortOrder = 0;
    std::string buildTag;
    int level = 0;
    int maxBlood = 0;
    int buildTime = 0;  ///< seconds; 0 in what fights for the usual time
    int editorTabDefence = 0, editorTabOther = 0;
    std::string aliasID1, aliasID2;

    const std::string& BuildTag() const final { return buildTag; }
    int Level() const final { return level; }
    const std::string& AliasID1() const final { return aliasID1; }
    const std::string& AliasID2() const final { return aliasID2; }
    int SortOrder() const final { return sortOrder; }
    int EditorTabDefence() const final { return editorTabDefence; }
    int EditorTabOther() const final { return editorTabOther; }
};

/// What players pay for a building. Fields that end in TD count on tower-defence maps in place of those without it.
struct BuildPrice {
    int costGold = 0, costGoldTD = 0, costWood = 0, costStone = 0, costIron = 0;

    void SerializePrice(MetaPropertyReader& reader);
};

struct BuildAmounts : BuildPrice {
    int population = 0, power = 0;  ///< below 0 for what it takes
    // What it brings in a day, below 0 for its upkeep
    int maintainGold = 0, maintainWood = 0, maintainStone = 0, maintainIron = 0;
    // What each one that stands adds to the price of the next
    int extraGold = 0, extraGoldTD = 0, extraWood = 0, extraStone = 0, extraIron = 0;

    /// The price too.
    void SerializeAmounts(MetaPropertyReader& reader);
};

/// Sells attack or defence levels.
class AnAUpgradeMeta : public IAnAUpgradeMeta {
  public:
    int anaKind = 0;
    int anaBaseGold = 0, anaStepGold = 0, anaBaseHonor = 0, anaStepHonor = 0;

    void SerializeUpgrade(MetaPropertyReader& reader);

    ResourceAmounts AnABaseCost() const final;
    ResourceAmounts AnAStepCost() const final;
    int AnAKind() const final { return anaKind; }
};

}  // namespace fg
