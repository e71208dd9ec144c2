#include "data/meta/records/EffectMeta.h"

namespace fg {

void BuffMeta::Serialize(MetaPropertyReader& reader) {
    float reserved1 = 0;
    float reserved2 = 0;
    reader.Field("id", metaID);
    reader.Field("kind", buffType);
    reader.Field("priority", pri);
    reader.Field("duration", duration);
    reader.Field("gap", actionGap);
    reader.Field("value", actionValue);
    reader.Field("uses", actionMetaID);
    reader.Field("", reserved1);
    reader.Field("", reserved2);
}

void SkillMeta::Serialize(MetaPropertyReader& reader) {
    reader.Field("id", metaID);
    reader.Field("cooldown", cdText);
    reader.Field("range", rangeText);
    reader.Field("duration", duration);
    reader.Field("gap", actionGap);
    reader.Field("value", actionValue);
    reader.Field("uses", actionMetaID);
}

std::pair<float, float> SkillMeta::RangeFromText(const std::string& text) const {
    if (text.empty()) return {0, 0};
    return ParseMetaRange(text, "no range: ", metaID);
}

void DamageFactorMeta::Serialize(MetaPropertyReader& reader) {
    reader.Field("id", metaID);
    reader.Field("tag", attackKind);
    reader.Field("undead", factors[0]);
    reader.Field("machine", factors[1]);
    reader.Field("creature", factors[2]);
    reader.Field("boss", factors[3]);
    reader.Field("hero", factors[4]);
    reader.Field("building", factors[5]);
}

}  // namespace fg
