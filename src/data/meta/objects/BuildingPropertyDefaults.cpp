#include "data/meta/objects/BuildingPropertyDefaults.h"

#include "data/meta/MapMode.h"
#include "data/meta/tables/ActorConfigTable.h"

namespace fg {
namespace {

// Seconds until a building stands when its record doesn't say.
constexpr int kBuildTime = 20, kBuildTimeTD = 10;
// How far from their barracks soldiers can be sent, in tiles.
constexpr int kFlagRange = 15, kFlagRangeTD = 9;
// What a unit costs that gets into the treasury.
constexpr float kLoseLife = 1, kLoseLifeBoss = 10;

bool IsTD() {
    return CurrentMapMode() == MapMode::TD;
}

Vec2 ToVec(std::pair<float, float> range) {
    return {range.first, range.second};
}

/// Fills one table.
class Properties {
  public:
    explicit Properties(ShareBB_Table& table) : table_(table) {}

    void Int(std::string_view key, int value) { Set<ShareBB_Int>(key, value); }
    void Float(std::string_view key, float value) { Set<ShareBB_Float>(key, value); }
    void Bool(std::string_view key, bool value) { Set<ShareBB_Bool>(key, value); }
    void Text(std::string_view key, const std::string& value) { Set<ShareBB_String>(key, value); }
    void Texts(std::string_view key, std::vector<std::string> value) { Set<BBValue_StringList>(key, std::move(value)); }
    void Pair(std::string_view key, Vec2 value) { Set<ShareBB_Vector2>(key, value); }
    void Amounts(std::string_view key, const ResourceAmounts& value) { Set<ShareBB_Resource>(key, value); }

    // Only what there is
    void IntIfAny(std::string_view key, int value) {
        if (value > 0) Int(key, value);
    }
    void FloatIfAny(std::string_view key, float value) {
        if (value > 0) Float(key, value);
    }
    void TextIfAny(std::string_view key, const std::string& value) {
        if (!value.empty()) Text(key, value);
    }

    /// For what a map may have set itself.
    void IntIfUnset(std::string_view key, int value) {
        if (!table_.Contains(key)) Int(key, value);
    }

  private:
    template <class Value, class T>
    void Set(std::string_view key, T value) {
        ShareBB_Value* old = table_.Get(key);
        if (old && old->RecordDataType() != Value::kRecordDataType) table_.Remove(*old);  // from a broken save
        table_.GetOrCreate<Value>(key).SetValue(std::move(value));
    }

    ShareBB_Table& table_;
};

/// What military and economy buildings have in common.
void SetEconomy(Properties& properties, const BuildAmounts& build) {
    const auto amounts = [](int gold, int wood, int stone, int iron) {
        return ResourceAmounts{static_cast<float>(gold), static_cast<float>(wood), static_cast<float>(stone),
                               static_cast<float>(iron)};
    };
    if (IsTD()) {
        properties.Amounts("Property_Economy_Cost", amounts(build.costGoldTD, 0, 0, 0));
        properties.Amounts("Property_Economy_Extra", amounts(build.extraGoldTD, 0, 0, 0));
        return;
    }
    const ResourceAmounts share{.power = static_cast<float>(build.power),
                                .population = static_cast<float>(build.population)};
    properties.Amounts("Property_Economy_Cost",
                       amounts(build.costGold, build.costWood, build.costStone, build.costIron) + share);
    properties.Amounts(
        "Property_Economy_Maintain",
        amounts(build.maintainGold, build.maintainWood, build.maintainStone, build.maintainIron) + share);
    properties.Amounts("Property_Economy_Extra",
                       amounts(build.extraGold, build.extraWood, build.extraStone, build.extraIron));
}

void Apply(Properties& properties, const EconomyBuildMeta& build) {
    properties.Int("Property_BuildTime", build.buildTime);
    properties.Int("Property_MaxBlood", build.maxBlood);
    properties.Float("Property_FOW_Range", build.fowRange);
    if (build.isNeedInsideEnergyRange) properties.Bool("Property_IsNeed_InsideEnergyRange", true);
    properties.Int("Property_NeedHomebaseLevel", IsTD() ? 0 : build.needHomebaseLevel);
    SetEconomy(properties, build);
}

void Apply(Properties& properties, const GoblinBuildMeta& build) {
    properties.Float("Property_FOW_Range", build.fowRange);
    properties.Int("Property_BuildTime", build.buildTime);
    properties.Int("Property_MaxBlood", build.maxBlood);
    properties.Bool("Property_IsNeed_InsideEnergyRange", false);
}

void Apply(Properties& properties, const EnvBuildMeta& build) {
    properties.Float("Property_FOW_Range", build.fowRange);
    properties.Int("Property_BuildTime", build.buildTime);
    properties.Int("Property_MaxBlood", build.maxBlood);
    properties.Bool("Property_IsNeed_InsideEnergyRange", false);
    properties.FloatIfAny("Property_PhysicForcePower", build.physicForcePower);
    properties.FloatIfAny("Property_AttackDuration", build.attackDuration);
    properties.FloatIfAny("Property_Cooldown", build.cooldown);
    if (!build.attackRangeText.empty()) properties.Pair("Property_AttackRange", ToVec(build.AttackRange()));
    properties.IntIfAny("Property_Damage", build.damage);
    const float gold = static_cast<float>(IsTD() ? build.costGoldTD : build.costGold);
    properties.Amounts("Property_Economy_Cost", IsTD() ? ResourceAmounts{gold}
                                                       : ResourceAmounts{gold, static_cast<float>(build.costWood),
                                                                         static_cast<float>(build.costStone),
                                                                         static_cast<float>(build.costIron)});
}

void Apply(Properties& properties, const UnitMeta& unit) {
    properties.Float("Property_FOW_Range", unit.fowRange);
    properties.Int("Property_MaxBlood", IsTD() ? unit.maxBloodTD : unit.maxBlood);
    properties.Int("Property_MaxBlood_AnA", IsTD() ? unit.maxBloodAnATD : unit.maxBloodAnA);
    properties.Float("Property_MoveSpeed", IsTD() ? unit.moveSpeedTD : unit.moveSpeed);
    properties.Pair("Property_AttackRange", ToVec(unit.AttackRange()));
    properties.Float("Property_ViewRange", unit.viewRange);
    properties.Float("Property_Cooldown", unit.cooldown);
    properties.Int("Property_Damage", unit.damage);
    properties.Int("Property_Damage_AnA", unit.damageAnA);
    properties.Float("Property_PhysicWeight", unit.physicWeight);
    properties.Int("Property_PhysicType", static_cast<int>(unit.physicType));
    properties.Amounts("Property_Economy_UnitDeadReward", {.gold = static_cast<float>(unit.goldDeadReward),
                                                           .honor = static_cast<float>(unit.honorDeadReward)});
    properties.Int("Property_Exp_UnitDeadReward", unit.expDeadReward);
    properties.TextIfAny("Property_CarryBuff", unit.carryBuff);
    properties.Float("Property_TD_LoseLife", unit.isBoss ? kLoseLifeBoss : kLoseLife);
    properties.Int("Property_LuaGenUnitType", unit.luaGenUnitType);
    properties.Int("Property_LuaGenUnityValue", unit.luaGenUnityValue);
}

void Apply(Properties& properties, const TrainUnitMeta& train) {
    properties.Float("Property_FOW_Range", train.fowRange);
    properties.Int("Property_MaxBlood", IsTD() ? train.maxBloodTD : train.maxBlood);
    properties.Float("Property_MoveSpeed", train.moveSpeed);
    properties.Int("Property_Damage", train.damage);
    properties.Bool("Property_Train_IsEnterStation", train.isEnterStation);
    properties.Amounts("Property_Economy_UnitDeadReward", {.gold = static_cast<float>(train.goldDeadReward)});
    properties.Int("Property_Exp_UnitDeadReward", train.expDeadReward);
    properties.Float("Property_PhysicForcePower", 28);
    properties.Float("Property_PhysicWeight", 100);
    properties.Int("Property_PhysicType", static_cast<int>(UnitMeta::PhysicType::Unmovable));
    properties.Float("Property_TD_LoseLife", kLoseLife);
}

void Apply(Properties& properties, const BuildItemMeta& build) {
    const bool isFree = build.buildType == BuildType::Trap || build.buildType == BuildType::Summon;
    properties.Int("Property_BuildTime", build.buildTime >= 1 ? build.buildTime : IsTD() ? kBuildTimeTD : kBuildTime);
    properties.Bool("Property_IsNeed_InsideEnergyRange", !IsTD() && !isFree);
    properties.Float("Property_FOW_Range", build.fowRange);
    properties.Int("Property_MaxBlood", build.maxBlood);
    properties.Pair("Property_AttackRange", Vec2(IsTD() ? build.attackRangeTD : build.attackRange));
    properties.Float("Property_Cooldown", build.cooldown);
    properties.Int("Property_Damage", build.damage);
    properties.FloatIfAny("Property_AttackDuration", build.attackDuration);
    properties.TextIfAny("Property_CarryBuff", build.carryBuff);
    if (build.buildType == BuildType::Barrack)
        properties.Int("Property_SetFlagRange", IsTD() ? kFlagRangeTD : kFlagRange);
    properties.IntIfAny("Property_SummonUnitNum", build.summonUnitNum);
    properties.FloatIfAny("Property_SummonUnitGap", build.summonUnitGap);
    properties.TextIfAny("Property_SummonUnitMetaID", build.summonUnitMetaID);
    SetEconomy(properties, build);
    if (build.buildType == BuildType::Summon) properties.Bool("IsCanDelete", false);
}

void Apply(Properties& properties, const BuffMeta& buff) {
    properties.Text("Buff_Type", buff.buffType);
    properties.Int("Buff_PRI", buff.pri);
    properties.Float("Buff_Duration", buff.duration);
    properties.Float("Buff_ActionGap", buff.actionGap);
    properties.Float("Buff_ActionValue", buff.actionValue);
    properties.Text("Buff_ActionMetaID", buff.actionMetaID);
}

void Apply(Properties& properties, const SkillMeta& skill) {
    properties.Pair("Skill_CD_v1", ToVec(skill.CooldownRange()));
    properties.Pair("Skill_Range", ToVec(skill.Range()));
    properties.Float("Skill_Duration", skill.duration);
    properties.Float("Skill_ActionGap", skill.actionGap);
    properties.Float("Skill_ActionValue", skill.actionValue);
    properties.Text("Skill_ActionMetaID", skill.actionMetaID);
}

void Apply(Properties& properties, const HeroMeta& hero) {
    properties.Float("Property_MoveSpeed", hero.moveSpeed);
    properties.Float("Property_FOW_Range", 15);
    properties.Float("Property_PhysicWeight", 2.7f);
    properties.Int("Property_PhysicType", static_cast<int>(UnitMeta::PhysicType::Pushable));
    properties.Float("Property_TD_LoseLife", 0);
    properties.Amounts("Property_Economy_UnitDeadReward", {.gold = 100});
    properties.Int("Property_Exp_UnitDeadReward", 100);
    properties.Texts("HeroSkill_CarrySkillList", {hero.skill1, hero.skill2, hero.skill3});
}

void Apply(Properties& properties, const HeroSkillLevelMeta& skill) {
    properties.Int("Property_HeroSkill_MinHeroLevel", skill.minHeroLevel);
    properties.Int("Property_HeroSkill_AnimationID", skill.animationID);
    properties.Float("Property_HeroSkill_CD", skill.cd);
    properties.Float("Property_HeroSkill_Range", skill.range);
    properties.Float("Property_HeroSkill_Duration", skill.duration);
    for (size_t i = 0; i < std::size(skill.extFloats); ++i) {
        properties.Float(fmt::format("Property_HeroSkill_Ext_Float_{}", i + 1), skill.extFloats[i]);
    }
    for (size_t i = 0; i < std::size(skill.extStrings); ++i) {
        properties.Text(fmt::format("Property_HeroSkill_Ext_String_{}", i + 1), skill.extStrings[i]);
    }
}

void ApplyEnhancements(FGBlackboardRegistry& metas) {
    const auto of = [&](const char* metaID) { return Properties(metas.GetOrCreate(metaID)); };
    const char* maintain = "Property_Economy_Maintain_AnA_Enhance";
    const char* most = "Property_Economy_Max_Ana_Enhance";
    of("Generator").Amounts(maintain, {.power = 15});
    of("House_Lv3").Amounts(maintain, {.population = 8});
    of("Smelter").Amounts(maintain, {.iron = 8});
    of("Bank_Lv3").Amounts(most, {.gold = 1300});
    of("Storage_Lv3").Amounts(most, {.wood = 60, .stone = 60, .iron = 60});
    of("Bank_Lv3").Float("Property_BankBuffRate_Enhance", 0.3f);
    of("Storage_Lv3").Float("Property_StorageBuffRate_Enhance", 0.45f);
}

}  // namespace

void BuildingPropertyDefaults::ApplyAll(OSOPropertyReader& properties) {
    const MetaTableSet& tables = ActorConfigTable::Get().Tables();
    const auto apply = [&](const auto& list) {
        for (const auto& record : list) {
            Properties table(properties.metaTables.GetOrCreate(record.metaID));
            Apply(table, record);
        }
    };
    apply(tables.economyBuilds);
    if (!IsTD()) ApplyEnhancements(properties.metaTables);
    apply(tables.goblinBuilds);
    apply(tables.envBuilds);
    apply(tables.units);
    apply(tables.trains);
    apply(tables.buildItems);
    apply(tables.buffs);
    apply(tables.skills);
    apply(tables.heroes);

    std::map<std::string, int> highest;
    for (const HeroSkillLevelMeta& skill : tables.heroSkillLevels) {
        Properties table(properties.metaTables.GetOrCreate(fmt::format("{}_Lv{}", skill.skillName, skill.level)));
        Apply(table, skill);
        highest[skill.skillName] = std::max(highest[skill.skillName], skill.level);
    }
    for (const auto& [name, level] : highest) {
        Properties(properties.metaTables.GetOrCreate(name)).Int("Property_HeroSkill_MaxLevel", level);
    }
}

void BuildingPropertyDefaults::ApplySpecials(OSOPropertyReader& properties) {
    const auto tag = [&](const char* name) { return Properties(properties.tagTables.GetOrCreate(name)); };
    const auto meta = [&](const std::string& id) { return Properties(properties.metaTables.GetOrCreate(id)); };
    Properties global(properties.globalTable);

    global.Bool("Property_Economy_IsGainReward_WhenUnitDead", IsTD());
    global.Float("Property_Exp_Rate", 1);

    global.Bool("IsCanDelete", true);
    for (const char* name : {"Homebase_Defence", "Homebase_TD", "Goblin_Portal", "TrainCave", "TrainTrack", "Bridege",
                             "TowerFoundation"}) {
        tag(name).Bool("IsCanDelete", false);
    }
    for (const char* name : {"Goblin_Portal", "TrainCave", "TrainTrack", "TowerFoundation", "Bridege", "WaterPanelTrap",
                             "Env_HillTrap_BigRock", "Env_HillTrap_Push"}) {
        tag(name).Bool("Property_IsInvincible", true);
    }

    global.Int("IsCanRotate_Int_v2", 0);
    for (const char* name : {"TrainCave", "TrainTrack", "WaterPanelTrack", "Bridege", "TrainStation",
                             "Env_HillTrap_BigRock", "Env_HillTrap_Push"}) {
        tag(name).Int("IsCanRotate_Int_v2", 1);
    }
    for (const char* name : {"Goblin_Portal", "GoldMine_TD", "Env_DragonHouse"}) tag(name).Int("IsCanRotate_Int_v2", 3);
    tag("Trap_Spring").Int("IsCanRotate_Int_v2", 7);

    tag("Homebase_Defence").Int("Property_EnergyRange", 25);
    meta("EnergyCrystal").Int("Property_EnergyRange", 20);
    tag("Wall").Int("Property_EnergyRange", 1);
    global.Float("Property_WoodNumEachTree", 0.9f);
    meta("Sawmill").Int("Property_WoodCollectRange", 9);
    global.Float("Property_StoneNumEachRock", 0.85f);
    meta("Quarry").Int("Property_StoneCollectRange", 9);

    const struct {
        float push, storageRate, stored, bankRate, gold, cold;
    } levels[] = {{12, 1.2f, 30, 1.4f, 1000, 0.2f}, {24, 1.5f, 60, 1.9f, 2000, 0.3f}, {36, 2, 100, 2.2f, 3000, 0.4f}};
    for (size_t i = 0; i < std::size(levels); ++i) {
        const auto& level = levels[i];
        const std::string suffix = fmt::format("_Lv{}", i + 1);
        meta("Trap_Spring" + suffix).Float("Property_PhysicForcePower", level.push);
        meta("Storage" + suffix).Int("Property_StorageBuffRange", 20);
        meta("Storage" + suffix).Float("Property_StorageBuffRate", level.storageRate);
        meta("Storage" + suffix)
            .Amounts("Property_Economy_Max", {.wood = level.stored, .stone = level.stored, .iron = level.stored});
        meta("Bank" + suffix).Int("Proerty_BankBuffRange", 20);
        meta("Bank" + suffix).Float("Property_BankBuffRate", level.bankRate);
        meta("Bank" + suffix).Amounts("Property_Economy_Max", {.gold = level.gold});
        global.Float("Property_IceTower_SlowDown" + suffix, level.cold);
    }
    tag("Homebase_Defence").Amounts("Property_Economy_Max", {.gold = 1000, .wood = 60, .stone = 50});
    global.Float("Property_FireTower_Duration", 1);
    global.Float("Property_FireTower_BurnGap", 0.35f);

    meta("Goblin_Truck").Int("Property_DeadDropUnitNum", 5);
    meta("Goblin_Truck").Text("Property_DeadDropUnitMetaID", "Goblin_Skinny,Goblin_Big,Goblin_Spear");

    global.IntIfUnset("Key_WinLose_BossKill_Num", 1);
    global.IntIfUnset("Key_WinLose_BossHitHomebase_Num", 1);
    global.IntIfUnset("Key_GameDay_Per_GameTime", 12);
}

}  // namespace fg
