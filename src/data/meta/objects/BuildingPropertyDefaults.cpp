#include "data/meta/objects/BuildingPropertyDefaults.h"

#include "core/scene/MapMode.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/objects/PropertyTable.h"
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
class Writer {
  public:
    explicit Writer(ShareBB_Table& table) : table_(table) {}

    template <class Value>
    void Set(const PropertyKey<Value>& key, std::type_identity_t<typename Value::Type> value) {
        table_.GetOrCreate(key).SetValue(std::move(value));
    }
    /// Only numbers above 0, and texts that say something.
    template <class Value>
    void SetIfAny(const PropertyKey<Value>& key, const std::type_identity_t<typename Value::Type>& value) {
        if (value > typename Value::Type()) Set(key, value);
    }

  private:
    ShareBB_Table& table_;
};

/// What military and economy buildings have in common.
void SetEconomy(Writer& properties, const BuildAmounts& build) {
    const auto amounts = [](int gold, int wood, int stone, int iron) {
        return ResourceAmounts{static_cast<float>(gold), static_cast<float>(wood), static_cast<float>(stone),
                               static_cast<float>(iron)};
    };
    if (IsTD()) {
        properties.Set(Properties::kCost, amounts(build.costGoldTD, 0, 0, 0));
        properties.Set(Properties::kExtra, amounts(build.extraGoldTD, 0, 0, 0));
        return;
    }
    const ResourceAmounts share{.power = static_cast<float>(build.power),
                                .population = static_cast<float>(build.population)};
    properties.Set(Properties::kCost, amounts(build.costGold, build.costWood, build.costStone, build.costIron) + share);
    properties.Set(Properties::kMaintain,
                   amounts(build.maintainGold, build.maintainWood, build.maintainStone, build.maintainIron) + share);
    properties.Set(Properties::kExtra, amounts(build.extraGold, build.extraWood, build.extraStone, build.extraIron));
}

void Apply(Writer& properties, const EconomyBuildMeta& build) {
    properties.Set(Properties::kBuildTime, build.buildTime);
    properties.Set(Properties::kMaxBlood, build.maxBlood);
    properties.Set(Properties::kFowRange, build.fowRange);
    if (build.isNeedInsideEnergyRange) properties.Set(Properties::kNeedsEnergy, true);
    properties.Set(Properties::kNeedHomebaseLevel, IsTD() ? 0 : build.needHomebaseLevel);
    SetEconomy(properties, build);
}

void Apply(Writer& properties, const GoblinBuildMeta& build) {
    properties.Set(Properties::kFowRange, build.fowRange);
    properties.Set(Properties::kBuildTime, build.buildTime);
    properties.Set(Properties::kMaxBlood, build.maxBlood);
    properties.Set(Properties::kNeedsEnergy, false);
}

void Apply(Writer& properties, const EnvBuildMeta& build) {
    properties.Set(Properties::kFowRange, build.fowRange);
    properties.Set(Properties::kBuildTime, build.buildTime);
    properties.Set(Properties::kMaxBlood, build.maxBlood);
    properties.Set(Properties::kNeedsEnergy, false);
    properties.SetIfAny(Properties::kPhysicForcePower, build.physicForcePower);
    properties.SetIfAny(Properties::kAttackDuration, build.attackDuration);
    properties.SetIfAny(Properties::kCooldown, build.cooldown);
    if (!build.attackRangeText.empty()) properties.Set(Properties::kAttackRange, ToVec(build.AttackRange()));
    properties.SetIfAny(Properties::kDamage, build.damage);
    const float gold = static_cast<float>(IsTD() ? build.costGoldTD : build.costGold);
    properties.Set(Properties::kCost,
                   IsTD() ? ResourceAmounts{gold}
                          : ResourceAmounts{gold, static_cast<float>(build.costWood),
                                            static_cast<float>(build.costStone), static_cast<float>(build.costIron)});
}

void Apply(Writer& properties, const UnitMeta& unit) {
    properties.Set(Properties::kFowRange, unit.fowRange);
    properties.Set(Properties::kMaxBlood, IsTD() ? unit.maxBloodTD : unit.maxBlood);
    properties.Set(Properties::kMaxBloodAnA, IsTD() ? unit.maxBloodAnATD : unit.maxBloodAnA);
    properties.Set(Properties::kMoveSpeed, IsTD() ? unit.moveSpeedTD : unit.moveSpeed);
    properties.Set(Properties::kAttackRange, ToVec(unit.AttackRange()));
    properties.Set(Properties::kViewRange, unit.viewRange);
    properties.Set(Properties::kCooldown, unit.cooldown);
    properties.Set(Properties::kDamage, unit.damage);
    properties.Set(Properties::kDamageAnA, unit.damageAnA);
    properties.Set(Properties::kPhysicWeight, unit.physicWeight);
    properties.Set(Properties::kPhysicType, static_cast<int>(unit.physicType));
    properties.Set(Properties::kDeadReward, {.gold = static_cast<float>(unit.goldDeadReward),
                                             .honor = static_cast<float>(unit.honorDeadReward)});
    properties.Set(Properties::kDeadRewardExp, unit.expDeadReward);
    properties.SetIfAny(Properties::kCarryBuff, unit.carryBuff);
    properties.Set(Properties::kLoseLifeTD, unit.isBoss ? kLoseLifeBoss : kLoseLife);
    properties.Set(Properties::kLuaGenUnitType, unit.luaGenUnitType);
    properties.Set(Properties::kLuaGenUnityValue, unit.luaGenUnityValue);
}

void Apply(Writer& properties, const TrainUnitMeta& train) {
    properties.Set(Properties::kFowRange, train.fowRange);
    properties.Set(Properties::kMaxBlood, IsTD() ? train.maxBloodTD : train.maxBlood);
    properties.Set(Properties::kMoveSpeed, train.moveSpeed);
    properties.Set(Properties::kDamage, train.damage);
    properties.Set(Properties::kTrainEntersStation, train.isEnterStation);
    properties.Set(Properties::kDeadReward, {.gold = static_cast<float>(train.goldDeadReward)});
    properties.Set(Properties::kDeadRewardExp, train.expDeadReward);
    properties.Set(Properties::kPhysicForcePower, 28);
    properties.Set(Properties::kPhysicWeight, 100);
    properties.Set(Properties::kPhysicType, static_cast<int>(UnitMeta::PhysicType::Unmovable));
    properties.Set(Properties::kLoseLifeTD, kLoseLife);
}

void Apply(Writer& properties, const BuildItemMeta& build) {
    const bool isFree = build.buildType == BuildType::Trap || build.buildType == BuildType::Summon;
    properties.Set(Properties::kBuildTime, build.buildTime >= 1 ? build.buildTime : IsTD() ? kBuildTimeTD : kBuildTime);
    properties.Set(Properties::kNeedsEnergy, !IsTD() && !isFree);
    properties.Set(Properties::kFowRange, build.fowRange);
    properties.Set(Properties::kMaxBlood, build.maxBlood);
    properties.Set(Properties::kAttackRange, Vec2(IsTD() ? build.attackRangeTD : build.attackRange));
    properties.Set(Properties::kCooldown, build.cooldown);
    properties.Set(Properties::kDamage, build.damage);
    properties.SetIfAny(Properties::kAttackDuration, build.attackDuration);
    properties.SetIfAny(Properties::kCarryBuff, build.carryBuff);
    if (build.buildType == BuildType::Barrack)
        properties.Set(Properties::kSetFlagRange, IsTD() ? kFlagRangeTD : kFlagRange);
    properties.SetIfAny(Properties::kSummonUnitNum, build.summonUnitNum);
    properties.SetIfAny(Properties::kSummonUnitGap, build.summonUnitGap);
    properties.SetIfAny(Properties::kSummonUnitMetaID, build.summonUnitMetaID);
    SetEconomy(properties, build);
    if (build.buildType == BuildType::Summon) properties.Set(Properties::kIsCanDelete, false);
}

void Apply(Writer& properties, const BuffMeta& buff) {
    properties.Set(Properties::kBuffType, buff.buffType);
    properties.Set(Properties::kBuffPRI, buff.pri);
    properties.Set(Properties::kBuffDuration, buff.duration);
    properties.Set(Properties::kBuffActionGap, buff.actionGap);
    properties.Set(Properties::kBuffActionValue, buff.actionValue);
    properties.Set(Properties::kBuffActionMetaID, buff.actionMetaID);
}

void Apply(Writer& properties, const SkillMeta& skill) {
    properties.Set(Properties::kSkillCooldown, ToVec(skill.CooldownRange()));
    properties.Set(Properties::kSkillRange, ToVec(skill.Range()));
    properties.Set(Properties::kSkillDuration, skill.duration);
    properties.Set(Properties::kSkillActionGap, skill.actionGap);
    properties.Set(Properties::kSkillActionValue, skill.actionValue);
    properties.Set(Properties::kSkillActionMetaID, skill.actionMetaID);
}

void Apply(Writer& properties, const HeroMeta& hero) {
    constexpr float kLeastView = 7, kViewBeyondRange = 3;
    properties.Set(Properties::kMoveSpeed, hero.moveSpeed);
    properties.Set(Properties::kAttackRange, Vec2(hero.attackRange));
    properties.Set(Properties::kViewRange, std::max(hero.attackRange + kViewBeyondRange, kLeastView));
    properties.Set(Properties::kFowRange, 15);
    properties.Set(Properties::kPhysicWeight, 2.7f);
    properties.Set(Properties::kPhysicType, static_cast<int>(UnitMeta::PhysicType::Pushable));
    properties.Set(Properties::kLoseLifeTD, 0);
    properties.Set(Properties::kDeadReward, {.gold = 100});
    properties.Set(Properties::kDeadRewardExp, 100);
    properties.Set(Properties::kCarrySkillList, {hero.skill1, hero.skill2, hero.skill3});
}

void Apply(Writer& properties, const HeroSkillLevelMeta& skill) {
    properties.Set(Properties::kHeroSkillMinHeroLevel, skill.minHeroLevel);
    properties.Set(Properties::kHeroSkillAnimationID, skill.animationID);
    properties.Set(Properties::kHeroSkillCooldown, skill.cd);
    properties.Set(Properties::kHeroSkillRange, skill.range);
    properties.Set(Properties::kHeroSkillDuration, skill.duration);
    for (size_t i = 0; i < std::size(skill.extFloats); ++i)
        properties.Set(Properties::HeroSkillExtFloat(i + 1), skill.extFloats[i]);
    for (size_t i = 0; i < std::size(skill.extStrings); ++i)
        properties.Set(Properties::HeroSkillExtString(i + 1), skill.extStrings[i]);
}

}  // namespace

void BuildingPropertyDefaults::ApplySpecials(OSOPropertyReader& properties) {
    PropertyTable::OfTheGame().Apply(properties, CurrentMapMode());
}

void BuildingPropertyDefaults::ApplyAll(OSOPropertyReader& properties) {
    const MetaTableSet& tables = ActorConfigTable::Get().Tables();
    const auto apply = [&](const auto& list) {
        for (const auto& record : list) {
            Writer table(properties.metaTables.GetOrCreate(record.metaID));
            Apply(table, record);
        }
    };
    apply(tables.economyBuilds);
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
        Writer table(properties.metaTables.GetOrCreate(fmt::format("{}_Lv{}", skill.skillName, skill.level)));
        Apply(table, skill);
        highest[skill.skillName] = std::max(highest[skill.skillName], skill.level);
    }
    for (const auto& [name, level] : highest) {
        Writer(properties.metaTables.GetOrCreate(name)).Set(Properties::kHeroSkillMaxLevel, level);
    }
}

}  // namespace fg
