#include "data/meta/records/EconomyBuildMeta.h"

#include "data/meta/tables/MetaWords.h"

namespace fg {

void EconomyBuildMeta::Serialize(MetaPropertyReader& reader) {
    reader.Field("sight", fowRange);
    reader.Field("id", metaID);
    reader.Field("order", sortOrder);
    reader.Field("size", buildSize);
    reader.Field("tag", buildTag);
    reader.Field("level", level);
    reader.Field("buildTime", buildTime);
    reader.Field("homebase", needHomebaseLevel);
    reader.Field("needsPower", isNeedInsideEnergyRange);
    reader.Field("life", maxBlood);
    reader.Field("hitsFlyers", isCanAttackFlyUnit);
    SerializeAmounts(reader);
    reader.Field("tab", editorTabDefence);
    reader.Field("tabTD", editorTabOther);
    reader.Field("alias2", aliasID2);
    reader.Field("alias", aliasID1);
    reader.Field("upgrade", anaKind, kUpgradeWords);
    reader.Field("canEnhance", hasHonorIcon);
    reader.Field("enhanceHonor", honorPrice);
}

Struct_OSO_Type EconomyBuildMeta::OSOType() const {
    return {.category = Struct_OSO_Type::Category::Build,
            .buildInfo = {BuildType::Economy},
            .isCanAttackFlyUnit = isCanAttackFlyUnit,
            .defenceType = ArmourKind::Building};
}

}  // namespace fg
