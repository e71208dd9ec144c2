#include "data/meta/records/GoblinBuildMeta.h"

namespace fg {

void GoblinBuildMeta::Serialize(MetaPropertyReader& reader) {
    reader.Field("sight", fowRange);
    reader.Field("id", metaID);
    reader.Field("size", buildSize);
    reader.Field("tag", buildTag);
    reader.Field("level", level);
    reader.Field("area", areaDiameter);
    reader.Field("life", maxBlood);
    reader.Field("buildTime", buildTime);
    reader.Field("order", sortOrder);
    reader.Field("tab", editorTabDefence);
    reader.Field("tabTD", editorTabOther);
    reader.Field("alias2", aliasID2);
    reader.Field("alias", aliasID1);
}

Struct_OSO_Type GoblinBuildMeta::OSOType() const {
    return {.category = Struct_OSO_Type::Category::Build,
            .buildInfo = {BuildType::Goblin},
            .defenceType = ArmourKind::None};
}

}  // namespace fg
