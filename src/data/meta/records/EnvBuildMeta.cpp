#include "data/meta/records/EnvBuildMeta.h"

#include "data/meta/tables/MetaWords.h"

namespace fg {

void EnvBuildMeta::Serialize(MetaPropertyReader& reader) {
    reader.Field("id", metaID);
    reader.Field("tag", buildTag);
    reader.Field("level", level);
    reader.Field("width", buildSizeX);
    reader.Field("depth", buildSizeY);
    reader.Field("alias2", aliasID2);
    reader.Field("alias", aliasID1);
    reader.Field("order", sortOrder);
    reader.Field("tab", editorTabDefence);
    reader.Field("tabTD", editorTabOther);
    reader.Field("sight", fowRange);
    reader.Field("life", maxBlood);
    reader.Field("buildTime", buildTime);
    reader.Field("damage", damage);
    reader.Field("cooldown", cooldown);
    reader.Field("push", physicForcePower);
    reader.Field("range", attackRangeText);
    reader.Field("attackTime", attackDuration);
    SerializeUpgrade(reader);
    SerializePrice(reader);
}

std::pair<float, float> EnvBuildMeta::AttackRange() const {
    return ParseMetaRange(attackRangeText, "no attack range: ", metaID);
}

Struct_OSO_Type EnvBuildMeta::OSOType() const {
    return {
        .category = Struct_OSO_Type::Category::Build, .buildInfo = {BuildType::Env}, .defenceType = ArmourKind::None};
}

}  // namespace fg
