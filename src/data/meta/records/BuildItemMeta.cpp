/*
 * Reads the record of a building and answers what other code asks of it: its footprint and its
 * type for fighting and building. The footprint depends on the mode of the current map as well as
 * on the record, so the same building can differ in size between maps.
 */
#include "data/meta/records/BuildItemMeta.h"

#include "core/FGLog.h"
#include "core/scene/MapMode.h"
#include "data/meta/tables/MetaWords.h"

namespace fg {
namespace {
constexpr int kFoundationSize = 3;
}

// Ties each word of the record to its member; kinds of building and attack go through word lists.
// Values for both modes are read side by side, such as range and rangeTD, without choosing between
// them here.
void BuildItemMeta::Serialize(MetaPropertyReader& reader) {
    reader.Field("sight", fowRange);
    reader.Field("id", metaID);
    reader.Field("order", sortOrder);
    reader.Field("size", buildSize);
    reader.Field("kind", buildType, kBuildTypeWords);
    reader.Field("tag", buildTag);
    reader.Field("level", level);
    reader.Field("life", maxBlood);
    SerializeAmounts(reader);
    reader.Field("cooldown", cooldown);
    reader.Field("range", attackRange);
    reader.Field("rangeTD", attackRangeTD);
    reader.Field("attackTime", attackDuration);
    reader.Field("damage", damage);
    reader.Field("buff", carryBuff);
    reader.Field("hitsFlyers", isCanAttackFlyUnit);
    reader.Field("summonNumber", summonUnitNum);
    reader.Field("summonGap", summonUnitGap);
    reader.Field("summons", summonUnitMetaID);
    reader.Field("tab", editorTabDefence);
    reader.Field("tabTD", editorTabOther);
    reader.Field("alias2", aliasID2);
    reader.Field("alias", aliasID1);
    reader.Field("attack", attackType, kAttackKindWords);
    SerializeUpgrade(reader);
    reader.Field("buildTime", buildTime);
}

bool BuildItemMeta::IsTDLargeBuilding() const {
    return CurrentMapMode() == MapMode::TD && (buildType == BuildType::Tower || buildType == BuildType::Barrack);
}

IVec2 BuildItemMeta::BuildSize() const {
    const MapMode mode = CurrentMapMode();
    // Only logged: without a known mode the size of the record is used.
    if (mode != MapMode::Defence && mode != MapMode::TD) FGLog::LogError("Error_79305: the map has no mode");
    // In TD a tower whose record says 2 still takes 3.
    return IVec2(IsTDLargeBuilding() ? kFoundationSize : buildSize);
}

Struct_OSO_Type BuildItemMeta::OSOType() const {
    // The part about units keeps its defaults.
    return {.category = Struct_OSO_Type::Category::Build,
            .buildInfo = {buildType},
            .isCanAttackFlyUnit = isCanAttackFlyUnit,
            .attackType = attackType,
            .defenceType = ArmourKind::Building};
}

}  // namespace fg
