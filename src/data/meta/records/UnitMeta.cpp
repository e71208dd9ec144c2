#include "data/meta/records/UnitMeta.h"

#include "data/meta/tables/MetaWords.h"

namespace fg {
namespace {

constexpr MetaWord kAttackWords[] = {{"close", static_cast<int>(Enum_AttackType::Close)},
                                     {"range", static_cast<int>(Enum_AttackType::Range)},
                                     {"magic", static_cast<int>(Enum_AttackType::Magic)}};

constexpr MetaWord kPhysicWords[] = {{"pushable", static_cast<int>(UnitMeta::PhysicType::Pushable)},
                                     {"steady", static_cast<int>(UnitMeta::PhysicType::Steady)},
                                     {"unmovable", static_cast<int>(UnitMeta::PhysicType::Unmovable)}};

}  // namespace

void UnitMeta::Serialize(MetaPropertyReader& reader) {
    reader.Field("sight", fowRange);
    reader.Field("order", sortOrder);
    reader.Field("alias2", aliasID2);
    reader.Field("alias", aliasID1);
    reader.Field("id", metaID);
    reader.Field("life", maxBlood);
    reader.Field("lifeTD", maxBloodTD);
    reader.Field("lifeAnA", maxBloodAnA);
    reader.Field("lifeAnATD", maxBloodAnATD);
    reader.Field("exp", expDeadReward);
    reader.Field("gold", goldDeadReward);
    reader.Field("honor", honorDeadReward);
    reader.Field("weight", physicWeight);
    reader.Field("push", physicType, kPhysicWords);
    reader.Field("size", buildSize);
    reader.Field("cooldown", cooldown);
    reader.Field("range", attackRangeText);
    reader.Field("view", viewRange);
    reader.Field("speed", moveSpeed);
    reader.Field("speedTD", moveSpeedTD);
    reader.Field("damage", damage);
    reader.Field("damageAnA", damageAnA);
    reader.Field("undead", isUndead);
    reader.Field("flies", isFlyUnit);
    reader.Field("boss", isBoss);
    reader.Field("fights", attack, kAttackWords);
    reader.Field("layer", rvoLayer);
    reader.Field("buff", carryBuff);
    reader.Field("hitsFlyers", isCanAttackFlyUnit);
    reader.Field("score", luaGenUnityValue);
    reader.Field("scoreKind", luaGenUnitType);
    reader.Field("tab", editorTabDefence);
    reader.Field("tabTD", editorTabOther);
    reader.Field("attack", attackType, kAttackKindWords);
    reader.Field("armour", defenceType, kArmourKindWords);
}

std::pair<float, float> UnitMeta::AttackRange() const {
    return ParseMetaRange(attackRangeText, "no attack range: ", metaID);
}

Struct_OSO_Type UnitMeta::OSOType() const {
    return {.unitInfo = {.metaID = metaID,
                         .attack = attack,
                         .unitType = isBoss ? Enum_UnitType::Boss : Enum_UnitType::Normal,
                         .rvoLayer = rvoLayer,
                         .isFlyUnit = isFlyUnit,
                         .isUndead = isUndead},
            .isCanAttackFlyUnit = isCanAttackFlyUnit,
            .attackType = attackType,
            .defenceType = defenceType};
}

void TrainUnitMeta::Serialize(MetaPropertyReader& reader) {
    int reserved = 0;
    reader.Field("id", metaID);
    reader.Field("alias2", aliasID2);
    reader.Field("alias", aliasID1);
    reader.Field("life", maxBlood);
    reader.Field("lifeTD", maxBloodTD);
    reader.Field("exp", expDeadReward);
    reader.Field("gold", goldDeadReward);
    reader.Field("speed", moveSpeed);
    reader.Field("sight", fowRange);
    reader.Field("damage", damage);
    reader.Field("stopsAtStations", isEnterStation);
    reader.Field("", reserved);
}

Struct_OSO_Type TrainUnitMeta::OSOType() const {
    return {.unitInfo = {.metaID = metaID,
                         .attack = Enum_AttackType::Close,
                         .unitType = Enum_UnitType::Train,
                         .rvoLayer = 1},
            .attackType = AttackKind::Gun,
            .defenceType = ArmourKind::Machine};
}

}  // namespace fg
