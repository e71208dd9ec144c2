#pragma once
#include "data/meta/records/MetaRecord.h"

namespace fg {

/// One level of a building that earns, stores or houses something. Its amounts are to be read as BuildItemMeta's.
class EconomyBuildMeta final : public MetaRecord,
                               public IBuildSizeMeta,
                               public IOSOTypeMeta,
                               public IBuildLevelMeta,
                               public IMetaAlias,
                               public IEditorPaletteMeta,
                               public IAnAUpgradeMeta,
                               public IHonorPriceMeta {
  public:
    float fowRange = 0;
    int sortOrder = 0;
    int buildSize = 0;
    std::string buildTag;
    int level = 0;
    int buildTime = 0;
    int needHomebaseLevel = 0;
    bool isNeedInsideEnergyRange = false;
    int maxBlood = 0;
    bool isCanAttackFlyUnit = false;

    int costGold = 0, costGoldTD = 0, costWood = 0, costStone = 0, costIron = 0;
    int population = 0, power = 0;
    int maintainGold = 0, maintainWood = 0, maintainStone = 0, maintainIron = 0;
    int extraGold = 0, extraGoldTD = 0, extraWood = 0, extraStone = 0, extraIron = 0;

    int editorTabDefence = 0, editorTabOther = 0;
    std::string aliasID1, aliasID2;
    int anaKind = 0;
    bool hasHonorIcon = false;
    int honorPrice = 0;

    void Serialize(MetaPropertyReader& reader) override;

    IVec2 BuildSize() const override { return IVec2(buildSize); }
    Struct_OSO_Type OSOType() const override;
    const std::string& BuildTag() const override { return buildTag; }
    int Level() const override { return level; }
    const std::string& AliasID1() const override { return aliasID1; }
    const std::string& AliasID2() const override { return aliasID2; }
    int SortOrder() const override { return sortOrder; }
    int EditorTabDefence() const override { return editorTabDefence; }
    int EditorTabOther() const override { return editorTabOther; }
    ResourceAmounts AnABaseCost() const override { return {}; }
    ResourceAmounts AnAStepCost() const override { return {}; }
    int AnAKind() const override { return anaKind; }
    int HonorPrice() const override { return honorPrice; }
    bool HasHonorIcon() const override { return hasHonorIcon; }
};

}  // namespace fg
