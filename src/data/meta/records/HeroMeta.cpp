#include "data/meta/records/HeroMeta.h"

#include "core/FGLog.h"

namespace fg {

void HeroMeta::Serialize(MetaPropertyReader& reader) {
    reader.Field("id", metaID);
    reader.Field("hidesSkills", hideSkillInfo);
    reader.Field("skill1", skill1);
    reader.Field("skill2", skill2);
    reader.Field("skill3", skill3);
    reader.Field("speed", moveSpeed);
    reader.Field("range", attackRange);
}

const std::string& HeroMeta::GetSkillName(int index) const {
    if (index == 1) return skill2;
    if (index == 2) return skill3;
    if (index != 0) FGLog::LogError("Error_94412: {}", index);
    return skill1;
}

Struct_OSO_Type HeroMeta::OSOType() const {
    return {.unitInfo = {.metaID = metaID,
                         .attack = Enum_AttackType::Close,
                         .unitType = Enum_UnitType::Hero,
                         .rvoLayer = 1},
            .isCanAttackFlyUnit = true,
            .attackType = AttackKind::Hero,
            .defenceType = ArmourKind::Hero};
}

void HeroLevelMeta::Serialize(MetaPropertyReader& reader) {
    int reserved1 = 0;
    int reserved2 = 0;
    reader.Field("id", metaID);
    reader.Field("tag", heroMetaID);
    reader.Field("level", level);
    reader.Field("expLimit", expLimit);
    reader.Field("life", maxHP);
    reader.Field("", reserved1);
    reader.Field("heals", hpRegen);
    reader.Field("", reserved2);
    reader.Field("damage", damage);
    reader.Field("cooldown", cooldown);
    reader.Field("reviveTime", reviveTime);
}

void HeroSkillLevelMeta::Serialize(MetaPropertyReader& reader) {
    reader.Field("heroLevel", minHeroLevel);
    reader.Field("tag", skillName);
    reader.Field("level", level);
    reader.Field("animation", animationID);
    reader.Field("cooldown", cd);
    reader.Field("range", range);
    reader.Field("duration", duration);
    reader.Field("value1", extFloats[0]);
    reader.Field("value2", extFloats[1]);
    reader.Field("value3", extFloats[2]);
    reader.Field("name1", extStrings[0]);
    reader.Field("name2", extStrings[1]);
    reader.Field("name3", extStrings[2]);
    reader.Field("name4", extStrings[3]);
}

}  // namespace fg
