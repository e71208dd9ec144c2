#include "data/meta/records/BuildingMeta.h"

#include "data/meta/tables/MetaWords.h"

namespace fg {

void BuildPrice::SerializePrice(MetaPropertyReader& reader) {
    reader.Field("gold", costGold);
    reader.Field("goldTD", costGoldTD);
    reader.Field("wood", costWood);
    reader.Field("stone", costStone);
    reader.Field("iron", costIron);
}

void BuildAmounts::SerializeAmounts(MetaPropertyReader& reader) {
    SerializePrice(reader);
    reader.Field("goldDaily", maintainGold);
    reader.Field("woodDaily", maintainWood);
    reader.Field("stoneDaily", maintainStone);
    reader.Field("population", population);
    reader.Field("power", power);
    reader.Field("ironDaily", maintainIron);
    reader.Field("goldMore", extraGold);
    reader.Field("goldMoreTD", extraGoldTD);
    reader.Field("woodMore", extraWood);
    reader.Field("stoneMore", extraStone);
    reader.Field("ironMore", extraIron);
}

void AnAUpgradeMeta::SerializeUpgrade(MetaPropertyReader& reader) {
    reader.Field("upgrade", anaKind, kUpgradeWords);
    reader.Field("upgradeGold", anaBaseGold);
    reader.Field("upgradeGoldStep", anaStepGold);
    reader.Field("upgradeHonor", anaBaseHonor);
    reader.Field("upgradeHonorStep", anaStepHonor);
}

ResourceAmounts AnAUpgradeMeta::AnABaseCost() const {
    return {.gold = static_cast<float>(anaBaseGold), .honor = static_cast<float>(anaBaseHonor)};
}

ResourceAmounts AnAUpgradeMeta::AnAStepCost() const {
    return {.gold = static_cast<float>(anaStepGold), .honor = static_cast<float>(anaStepHonor)};
}

}  // namespace fg
