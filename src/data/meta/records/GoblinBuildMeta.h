#pragma once
#include "data/meta/records/MetaRecord.h"

namespace fg {

/// A building of the attackers.
class GoblinBuildMeta final : public MetaRecord,
                              public IBuildSizeMeta,
                              public IOSOTypeMeta,
                              public IBuildLevelMeta,
                              public IMetaAlias,
                              public IEditorPaletteMeta,
                              public IAreaDiameterMeta {
  public:
    float fowRange = 0;
    int buildSize = 0;
    std::string buildTag;
    int level = 0;
    int areaDiameter = 0;
    int maxBlood = 0;
    int buildTime = 0;
    int sortOrder = 0;
    int editorTabDefence = 0, editorTabOther = 0;
    std::string aliasID1, aliasID2;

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
    int AreaDiameter() const override { return areaDiameter; }
};

}  // namespace fg
