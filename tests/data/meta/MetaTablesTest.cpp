#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "core/scene/MapMode.h"
#include "data/meta/records/MetaBalance.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "data/meta/tables/MetaTableCheck.h"
#include "engine/files/Assets.h"

namespace fg {
namespace {

MetaTableReader Read(std::string_view text) {
    MetaTableReader reader;
    reader.Read(text, "t.txt");
    return reader;
}

constexpr const char* kTower = R"(
Buildings kind=tower size=2
    Tower_Archer range=6 hitsFlyers=true
        Lv1 gold=100 damage=12
        Lv2 gold=140 damage=24 range=7 rangeTD=9
    Hut alias=House
)";

TEST(MetaTables, ARecordHasItsOwnFieldsThoseOfItsGroupAndThoseOfItsTable) {
    const MetaTableReader reader = Read(kTower);
    ASSERT_TRUE(reader.mistakes.empty()) << reader.mistakes[0];
    ASSERT_EQ(reader.tables.buildItems.size(), 3u);
    const BuildItemMeta& second = reader.tables.buildItems[1];
    EXPECT_EQ(second.metaID, "Tower_Archer_Lv2");
    EXPECT_EQ(second.buildTag, "Tower_Archer");
    EXPECT_EQ(second.level, 2);
    EXPECT_EQ(second.buildSize, 2);
    EXPECT_EQ(second.costGoldTD, 140) << "as the field without TD";
    EXPECT_EQ(second.attackRange, 7);
    EXPECT_EQ(second.attackRangeTD, 9);
    EXPECT_TRUE(second.isCanAttackFlyUnit);
}

TEST(MetaTables, ListsOnScreenFollowTheFileAndThePlaceOfItsTable) {
    const MetaTableReader reader = Read("Units place=2\n    Dog\n    Cat\nUnits place=1\n    Ant\n");
    EXPECT_TRUE(reader.mistakes.empty());
    const std::vector<UnitMeta>& units = reader.tables.units;
    EXPECT_LT(units[0].sortOrder, units[1].sortOrder);
    EXPECT_LT(units[2].sortOrder, units[0].sortOrder);
}

TEST(MetaTables, AMistakeTellsFileLineAndReason) {
    const struct {
        const char* text;
        const char* mistake;
    } cases[] = {
        {"Towers\n", "t.txt:1: 'Towers' is no table"},
        {"Units\n    Goblin lief=5\n", "t.txt:2: there is no field 'lief' here"},
        {"Units\n    Goblin life=lots\n", "t.txt:2: life=lots should be a whole number"},
        {"Units\n    Goblin armour=paper\n", "t.txt:2: armour=paper is none of: undead, machine"},
        {"Units\n    Goblin big\n", "t.txt:2: 'big' has no name"},
        {"Units\n    Goblin life=5\nUnits\n    Goblin life=6\n", "t.txt:4: Goblin stands already at t.txt:2"},
        {"Units\n    Goblin\n        Level1 life=5\n", "t.txt:3: 'Level1' is no level of Goblin"},
        {"Units\n    Goblin life=\"5\n", "t.txt:2: "},
    };
    for (const auto& wrong : cases) {
        const MetaTableReader reader = Read(wrong.text);
        ASSERT_EQ(reader.mistakes.size(), 1u) << wrong.text;
        EXPECT_TRUE(reader.mistakes[0].starts_with(wrong.mistake)) << reader.mistakes[0];
    }
}

TEST(MetaTables, WhatTheGameWouldStumbleOverIsFound) {
    const struct {
        const char* text;
        const char* mistake;
    } cases[] = {
        {"Buildings size=1\n    Tower\n        Lv1\n        Lv3\n", "t.txt:4: Tower_Lv3 stands without level 2"},
        {"MapBuildings\n    Hill width=1 depth=2\n", "t.txt:2: Hill covers 1 x 2 tiles"},
        {"Buildings size=1\n    Tower buff=Buff_Fire\n", "t.txt:2: Tower names 'Buff_Fire', which is no buff"},
        {"Units size=1\n    Mute range=1\n", "t.txt:2: Mute has no text"},
        {"Units size=1\n    Unseen range=1\n", "t.txt:2: Unseen has no model"},
        {"Units size=1\n    Orc range=near\n", "t.txt:2: Orc has the range 'near'"},
    };
    for (const auto& wrong : cases) {
        MetaTableReader reader = Read(wrong.text);
        CheckMetaTables(reader, {[](const std::string& key) { return !key.ends_with("Mute"); },
                                 [](const std::string& name) { return name != "Unseen"; }});
        const bool isFound = std::ranges::any_of(
            reader.mistakes, [&](const std::string& mistake) { return mistake.starts_with(wrong.mistake); });
        EXPECT_TRUE(isFound) << wrong.mistake;
    }
}

TEST(MetaTables, PackedTablesReadBackAsTheyWere) {
    MetaTableReader reader = Read(kTower);
    const nlohmann::json packed = reader.tables.ToJson();
    ASSERT_EQ(packed.size(), 12u);
    EXPECT_EQ(packed["a1"][0]["a1"], "Tower_Archer_Lv1");
    EXPECT_EQ(packed["a1"][0]["a28"], 12);
    EXPECT_EQ(packed["a1"][0].size(), 45u);

    MetaTableSet copy;
    copy.LoadFromJson(packed);
    EXPECT_EQ(copy.ToJson(), packed);

    BuildItemMeta empty;
    empty.damage = 5;
    empty.LoadFromJson(nlohmann::json::object());
    EXPECT_EQ(empty.damage, 0);
}

TEST(MetaTables, FieldsAreStoredWhereOthersExpectThem) {
    const struct {
        const char* table;
        const char* field;
        size_t fields;
        const char* list;
        const char* place;
    } cases[] = {
        {"Units", "armour=boss", 35, "a0", "a34"},        {"EconomyBuildings", "enhanceHonor=104", 34, "a2", "a33"},
        {"Trains", "damage=104", 12, "a3", "a9"},         {"Heroes", "range=104", 7, "a4", "a6"},
        {"HeroSkills", "value3=104", 14, "a5", "a9"},     {"Buffs", "value=104", 9, "a6", "a5"},
        {"Skills", "value=104", 7, "a7", "a5"},           {"MapBuildings", "iron=104", 28, "a8", "a27"},
        {"GoblinBuildings", "area=104", 13, "a9", "a5"},  {"HeroLevels", "reviveTime=104", 11, "a10", "a10"},
        {"DamageFactors", "building=104", 8, "a11", "a7"}};
    for (const auto& known : cases) {
        MetaTableReader reader = Read(std::string(known.table) + "\n    It " + known.field + "\n");
        const nlohmann::json record = reader.tables.ToJson()[known.list][0];
        EXPECT_EQ(record.size(), known.fields) << known.table;
        EXPECT_EQ(record[known.place], 104) << known.table;
    }
}

TEST(ActorConfigTable, FindsRecordsByIdHashAndAlias) {
    const ActorConfigTable table(Read(kTower).tables);
    const BuildItemMeta* tower = table.TryGet<BuildItemMeta>("Tower_Archer_Lv1");
    ASSERT_TRUE(tower);
    EXPECT_EQ(table.TryGetByHash<IBuildLevelMeta>(StringHash("Tower_Archer_Lv1")), tower);
    EXPECT_EQ(table.BuildTagOf("Tower_Archer_Lv2"), "Tower_Archer");
    EXPECT_EQ(*table.ResolveMetaID("House"), "Hut");
    EXPECT_EQ(*table.ResolveMetaID("Hut"), "Hut");
    EXPECT_FALSE(table.ResolveMetaID(""));
    EXPECT_FALSE(table.ResolveMetaID("Castle"));

    LogCapture log;
    EXPECT_FALSE(table.TryGet<UnitMeta>("Tower_Archer_Lv1"));
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_FALSE(table.Get<UnitMeta>("Tower_Archer_Lv1"));
    EXPECT_TRUE(log.Has("Error_40305: Tower_Archer_Lv1"));
    EXPECT_FALSE(table.Get<UnitMeta>("Castle"));
    EXPECT_TRUE(log.Has("Error_77133: Castle"));
}

TEST(ActorConfigTable, TwoRecordsOfOneIdDontLoad) {
    MetaTableSet tables;
    tables.units.emplace_back().metaID = "Twin";
    tables.buffs.emplace_back().metaID = "Twin";
    EXPECT_THROW(ActorConfigTable table(std::move(tables)), std::runtime_error);
}

TEST(ActorConfigTable, LevelsOfABuildingFollowOneAnother) {
    const ActorConfigTable table(Read(kTower).tables);
    const BuildTagCache& tags = table.Derived().buildTags;
    const IBuildLevelMeta* first = tags.TryGetByLevel("Tower_Archer", 1);
    ASSERT_TRUE(first);
    EXPECT_EQ(tags.TryGetNextLevel(*first)->MetaID(), "Tower_Archer_Lv2");
    EXPECT_FALSE(tags.TryGetNextLevel(*tags.TryGetNextLevel(*first)));
    EXPECT_EQ(tags.GetMaxLevel("Tower_Archer"), 2);
    EXPECT_EQ(tags.GetMaxLevel("Castle"), 0);
}

TEST(ActorConfigTable, HeroesHaveTheLevelOfTheirExperience) {
    const ActorConfigTable table(Read("HeroLevels\n    Hero\n        Lv3 expLimit=600\n        Lv1 expLimit=100\n"
                                      "        Lv2 expLimit=300\n")
                                     .tables);
    const HeroLevelIndex& levels = table.Derived().heroLevels;
    const std::pair<int, int> byExp[] = {{0, 1}, {100, 1}, {101, 2}, {5000, 3}};
    for (auto [exp, level] : byExp) EXPECT_EQ(levels.GetByExp("Hero", exp)->level, level) << exp;
    EXPECT_FALSE(levels.GetByLevel("Hero", 0));
    EXPECT_EQ(levels.GetByLevel("Hero", 7)->level, 3);
    LogCapture log;
    EXPECT_FALSE(levels.GetByExp("Nobody", 0));
    EXPECT_TRUE(log.Has("Error_70193: Nobody"));
}

TEST(ActorConfigTable, OnlyBossesOnTheGroundCanBeCalledIn) {
    const ActorConfigTable table(Read("Units boss=true\n    Ship flies=true\n    Ship_NavGround flies=true\n    Rock\n"
                                      "Units\n    Goblin\n")
                                     .tables);
    const auto& bosses = table.Derived().groundBosses.Bosses();
    ASSERT_EQ(bosses.size(), 2u);
    EXPECT_EQ(bosses[0]->metaID, "Ship_NavGround");
    EXPECT_EQ(bosses[1]->metaID, "Rock");
}

TEST(ActorConfigTable, AnUnknownKindOfAttackSpoilsNoOther) {
    LogCapture log;
    const ActorConfigTable table(Read("DamageFactors\n    normal undead=1\n    magic undead=2 building=0.5\n"
                                      "    Magic undead=9\n")
                                     .tables);
    const AttackTypeTable& factors = table.Derived().attackTypes;
    EXPECT_TRUE(log.Has("Error_84123: Magic"));
    EXPECT_EQ(factors.Factor(0, 0), 1);
    EXPECT_EQ(factors.Factor(AttackKind::Element, ArmourKind::Building), 0.5f);
    EXPECT_EQ(factors.Factor(AttackKind::Element, ArmourKind::None), 1);
}

TEST(MetaRecords, ReadRanges) {
    const std::pair<const char*, std::pair<float, float>> ranges[] = {
        {"5", {5, 5}}, {"2.5", {2.5f, 2.5f}}, {"3-6", {3, 6}}, {"6-3", {3, 6}}, {"4-4", {4, 4}}};
    for (const auto& [text, range] : ranges) EXPECT_EQ(ReadMetaRange(text), range) << text;
    for (const char* text : {"-5", "1-2-3", "near", "", "3-"}) EXPECT_FALSE(ReadMetaRange(text)) << text;

    UnitMeta unit;
    unit.metaID = "Goblin";
    LogCapture log;
    EXPECT_EQ(unit.AttackRange(), std::pair(1.0f, 1.0f));
    EXPECT_TRUE(log.Has("[MetaID]:Goblin"));
    EXPECT_EQ(SkillMeta().Range(), std::pair(0.0f, 0.0f));
}

TEST(MetaRecords, TowersStandOnFoundationsInTowerDefence) {
    BuildItemMeta tower;
    tower.buildSize = 2;
    tower.buildType = BuildType::Tower;
    BuildItemMeta trap = tower;
    trap.buildType = BuildType::Trap;
    SetCurrentMapMode(MapMode::Defence);
    EXPECT_EQ(tower.BuildSize(), IVec2(2));
    SetCurrentMapMode(MapMode::TD);
    EXPECT_EQ(tower.BuildSize(), IVec2(3));
    EXPECT_EQ(trap.BuildSize(), IVec2(2));
    SetCurrentMapMode(MapMode::None);
}

TEST(MetaBalance, EverythingIsWorthItsPrice) {
    MetaTableReader reader;
    reader.ReadAssets();
    const std::vector<BalanceFigure> figures = WeighTables(reader.tables, Assets::Read(kBalanceRules).value());
    EXPECT_GT(figures.size(), 200u);
    for (const BalanceFigure& figure : figures) {
        EXPECT_TRUE(figure.IsWithinBounds()) << figure.metaID << ": " << figure.name << " is " << figure.value
                                             << ", not from " << figure.from << " to " << figure.to;
    }
}

/// What the build has packed.
TEST(ActorConfigTable, HoldsEverythingThatCanBeCreated) {
    const ActorConfigTable table;
    EXPECT_GT(table.Records().size(), 250u);
    for (const char* id : {"Hero_Knight", "Homebase_Defence_Lv1", "Goblin_Skinny", "Wall_Lv3", "TD_TowerFoundation"}) {
        EXPECT_TRUE(table.TryGet<IOSOTypeMeta>(id)) << id;
    }
}

}  // namespace
}  // namespace fg
