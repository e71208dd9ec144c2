/*
 * Checks how a property is looked up through four layers of tables (instance, meta, tag and
 * global) and how those tables get filled. The fixture holds a small set of config tables and one
 * OSOPropertyReader. The tests put values in by hand, through the building defaults, through a
 * PropertyTable or from stored records, and then read them back with TryGet. The map mode is set
 * outside the fixture and changes what the defaults give, so it has to be set before they are
 * applied.
 */
#include "data/meta/objects/OSOPropertyReader.h"

#include <gtest/gtest.h>

#include "core/scene/MapMode.h"
#include "data/meta/objects/BuildingPropertyDefaults.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/objects/PropertyTable.h"
#include "data/meta/objects/ShareBBTableReader.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "data/meta/tables/MetaTableReader.h"
#include "engine/base/Outline.h"
#include "proto_game_core.pb.h"
#include "support/World.h"

namespace fg {
namespace {

// The result is a member of a local object, which a plain return would copy, hence the std::move.
MetaTableSet SomeTables() {
    MetaTableReader reader;
    // Nesting makes the IDs: Lv1 under Tower is asked for as "Tower_Lv1" below. Tower leaves out
    // buildTime and Trap states it, so both the default and the stated value can be checked.
    reader.Read(
        "Buildings kind=tower\n    Tower\n        Lv1 gold=100 goldTD=150 goldDaily=-2 range=6 rangeTD=8 power=-1\n"
        "Buildings kind=trap\n    Trap buildTime=5\n"
        "Buildings kind=barracks\n    Camp\n"
        "HeroSkills\n    Jump\n        Lv1 value2=3\n        Lv3 value2=7\n"
        "Units\n    Giant boss=true range=3-1\n",
        "t.txt");
    return std::move(reader.tables);
}

struct OSOPropertyReaderTest : testing::Test {
    // The mode lives outside the fixture, so it would stay set for the next test if it weren't put
    // back here.
    ~OSOPropertyReaderTest() override { SetCurrentMapMode(MapMode::None); }

    void Apply(MapMode mode) {
        // The two calls below get only the properties, so the mode has to be in place before them.
        // Applying again with another mode writes over the earlier defaults, and nothing is
        // cleared in between.
        SetCurrentMapMode(mode);
        BuildingPropertyDefaults::ApplySpecials(properties);
        BuildingPropertyDefaults::ApplyAll(properties);
    }
    template <class T>
    std::optional<T> Of(const char* metaID, const char* key) {
        // With no instance given, only the meta, tag and global tables can answer. An empty metaID
        // as well leaves just the global one.
        return properties.TryGet<T>(key, "", metaID);
    }

    World world;
    // ApplyAll isn't handed these tables, yet its results carry their numbers, so they must be
    // alive while defaults are applied.
    ActorConfigTable tables{SomeTables()};
    OSOPropertyReader properties;
};

TEST_F(OSOPropertyReaderTest, TheNearestTableCounts) {
    const auto range = [&](const char* instance, const char* meta) {
        // No table here holds 0, so a 0 means that nothing was found.
        return properties.TryGet<int>("Range", instance, meta).value_or(0);
    };
    // Tables are filled from the farthest to the nearest and the earlier values stay, so each new
    // number (1, 2, 3, 4) shows that the nearer table wins.
    properties.globalTable.GetOrCreate<ShareBB_Int>("Range").SetValue(1);
    EXPECT_EQ(range("one", "Tower_Lv1"), 1);
    properties.tagTables.GetOrCreate("Tower").GetOrCreate<ShareBB_Int>("Range").SetValue(2);
    EXPECT_EQ(range("one", "Tower_Lv1"), 2);
    properties.metaTables.GetOrCreate("Tower_Lv1").GetOrCreate<ShareBB_Int>("Range").SetValue(3);
    EXPECT_EQ(range("one", "Tower_Lv1"), 3);
    properties.instanceTables.GetOrCreate("one").GetOrCreate<ShareBB_Int>("Range").SetValue(4);
    EXPECT_EQ(range("one", "Tower_Lv1"), 4);

    // Without a table of its own, "another" falls back to the 3 of its meta ID. Giant has neither
    // a meta table nor a tag table here and ends at the global 1.
    EXPECT_EQ(range("another", "Tower_Lv1"), 3);
    EXPECT_EQ(range("", "Giant"), 1) << "no tag";
    EXPECT_EQ(range("", ""), 1);
    EXPECT_FALSE(properties.TryGet<int>("", "one", "Tower_Lv1"));
    EXPECT_FALSE(properties.TryGet<int>("Speed", "one", "Tower_Lv1"));
}

TEST_F(OSOPropertyReaderTest, AValueOfAnotherKindDoesntCountNorFillTheLog) {
    // A value that can't be read as the wanted type is passed over and the search goes on. For
    // Range the text "far" and the resources are skipped, and the tag's 2 is the answer.
    auto& own = properties.instanceTables.GetOrCreate("one");
    own.GetOrCreate<ShareBB_String>("Property_IsInvincible").SetValue("yes");
    own.GetOrCreate<ShareBB_String>("Range").SetValue("far");
    properties.metaTables.GetOrCreate("Tower_Lv1").GetOrCreate<ShareBB_Resource>("Range").SetValue({.gold = 1});
    properties.tagTables.GetOrCreate("Tower").GetOrCreate<ShareBB_Int>("Range").SetValue(2);
    LogCapture log;
    // Each round meets three values of the wrong kind. Logging them all would give 3000 lines, so
    // the limit of 20 holds only if repeats are left out.
    for (int frame = 0; frame < 1000; ++frame) {
        EXPECT_EQ(properties.TryGet(Properties::kIsInvincible, "one", "Tower_Lv1"), std::nullopt);
        EXPECT_EQ(properties.TryGet<int>("Range", "one", "Tower_Lv1"), 2);
    }
    EXPECT_TRUE(log.Has("Property_IsInvincible"));
    EXPECT_LT(log.Lines().size(), 20u);
}

TEST_F(OSOPropertyReaderTest, NumbersAreReadAsTheTypeThatIsWanted) {
    properties.globalTable.GetOrCreate<ShareBB_Float>("Days").SetValue(12.0f);
    properties.globalTable.GetOrCreate<ShareBB_Bool>("Power").SetValue(true);
    properties.globalTable.GetOrCreate<ShareBB_String>("Name").SetValue("Oak");
    // Numbers and bools turn into one another: 12.0 reads as 12 or true, and true as 1. Text isn't
    // turned into a number; asking for one gives nothing and logs the key.
    EXPECT_EQ(Of<int>("", "Days"), 12);
    EXPECT_EQ(Of<bool>("", "Days"), true);
    EXPECT_EQ(Of<int>("", "Power"), 1);
    EXPECT_EQ(Of<std::string>("", "Name"), "Oak");
    LogCapture log;
    EXPECT_FALSE(Of<int>("", "Name"));
    EXPECT_TRUE(log.Has("Name"));
}

TEST_F(OSOPropertyReaderTest, DefaultsFollowTheMapMode) {
    Apply(MapMode::Defence);
    EXPECT_EQ(Of<int>("Tower_Lv1", "Property_BuildTime"), 20);
    EXPECT_EQ(Of<bool>("Tower_Lv1", "Property_IsNeed_InsideEnergyRange"), true);
    // The power of -1 counts in both the cost and the upkeep, while gold=100 goes into the first
    // and goldDaily=-2 into the second.
    EXPECT_EQ(Of<ResourceAmounts>("Tower_Lv1", "Property_Economy_Cost"), (ResourceAmounts{.gold = 100, .power = -1}));
    EXPECT_EQ(Of<ResourceAmounts>("Tower_Lv1", "Property_Economy_Maintain"),
              (ResourceAmounts{.gold = -2, .power = -1}));
    EXPECT_EQ(Of<Vec2>("Tower_Lv1", "Property_AttackRange"), Vec2(6));
    EXPECT_EQ(Of<int>("Trap", "Property_BuildTime"), 5);
    EXPECT_EQ(Of<bool>("Trap", "Property_IsNeed_InsideEnergyRange"), false);
    EXPECT_EQ(Of<int>("Camp", "Property_SetFlagRange"), 15);
    EXPECT_FALSE(Of<int>("Trap", "Property_SetFlagRange"));
    // The table says 3-1; the smaller number comes first in the result, whatever the order
    // written.
    EXPECT_EQ(Of<Vec2>("Giant", "Property_AttackRange"), Vec2(1, 3));
    EXPECT_EQ(Of<float>("Giant", "Property_TD_LoseLife"), 10);
    EXPECT_EQ(Of<float>("Jump_Lv3", "Property_HeroSkill_Ext_Float_2"), 7);
    // The highest level number counts, not how many levels are listed: Jump has only Lv1 and Lv3.
    EXPECT_EQ(Of<int>("Jump", "Property_HeroSkill_MaxLevel"), 3);

    Apply(MapMode::TD);
    EXPECT_EQ(Of<int>("Tower_Lv1", "Property_BuildTime"), 10);
    EXPECT_EQ(Of<bool>("Tower_Lv1", "Property_IsNeed_InsideEnergyRange"), false);
    // The Defence cost is replaced as a whole and not merged: goldTD gives 150, and the power of
    // -1 is gone.
    EXPECT_EQ(Of<ResourceAmounts>("Tower_Lv1", "Property_Economy_Cost"), (ResourceAmounts{.gold = 150}));
    EXPECT_EQ(Of<Vec2>("Tower_Lv1", "Property_AttackRange"), Vec2(8));
    EXPECT_EQ(Of<int>("Camp", "Property_SetFlagRange"), 9);
}

TEST_F(OSOPropertyReaderTest, TheTableOfPropertiesFillsWhatItNames) {
    // A Levels section reaches Tower_Lv1 through the name Tower, a Things section through the full
    // ID. The 2.0 of Rate can still be read as an int.
    const PropertyTable table(
        "Game\n    Range 1\n"
        "Game mode=TD\n    Range 2\n"
        "Map\n    Key_WinLose_BossKill_Num 1\n    Key_Other 1\n"
        "Levels Tower Camp\n    Range 3\n"
        "Things Tower_Lv1\n    Rate 2.0\n    Room gold=5 iron=2\n");
    // These stand for what a map brings along, so they go in before Apply. A Map entry leaves a
    // value of the right type alone (4 stays) but replaces one of another type ("many" becomes 1).
    properties.globalTable.GetOrCreate(Properties::kWinLoseBossKillNum).SetValue(4);
    properties.globalTable.GetOrCreate<ShareBB_String>("Key_Other").SetValue("many");
    table.Apply(properties, MapMode::Defence);
    EXPECT_EQ(Of<int>("Giant", "Range"), 1);
    EXPECT_EQ(Of<int>("Tower_Lv1", "Range"), 3);
    EXPECT_EQ(Of<int>("Tower_Lv1", "Rate"), 2);
    EXPECT_EQ(Of<ResourceAmounts>("Tower_Lv1", "Room"), (ResourceAmounts{.gold = 5, .iron = 2}));
    EXPECT_EQ(Of<int>("", "Key_WinLose_BossKill_Num"), 4) << "the map has its own";
    EXPECT_EQ(Of<int>("", "Key_Other"), 1);
    // The section for TD wins over the one without a mode, and over the 1 left by the first Apply.
    table.Apply(properties, MapMode::TD);
    EXPECT_EQ(Of<int>("Giant", "Range"), 2);

    // The constructor itself throws, for an unknown section, Levels without a name, an unknown
    // mode, two values for one key and an unknown resource.
    for (const char* wrong : {"Somewhere\n", "Levels\n    Range 1\n", "Game mode=Chess\n", "Game\n    Range 1 2\n",
                              "Game\n    Room silver=3\n"}) {
        EXPECT_THROW(PropertyTable{wrong}, OutlineError) << wrong;
    }
}

TEST_F(OSOPropertyReaderTest, RecordsSpoilNeitherOneAnotherNorWhatIsThere) {
    properties.globalTable.GetOrCreate<ShareBB_Int>("Wood").SetValue(5);
    Proto_ShareBB_SaveData data;
    const auto add = [&](int dbType, const char* key, int type, std::string bytes) {
        Proto_ShareBB_EachRecord& record = *data.add_list();
        record.set_db_type(dbType);
        record.set_tablekey("T");
        record.set_recordkey(key);
        record.set_recorddatatype(type);
        record.set_recorddata_bytes(std::move(bytes));
    };
    // Four records that can't be used come before the good one, so Iron arriving shows that
    // reading goes on after each of them. They differ in what is wrong: the db type, the bytes or
    // the data type.
    add(9, "Wood", 2, "1234");
    add(1, "Wood", 5, "\1x");
    add(1, "Wood", 2, "12");
    add(1, "Stone", 99, "");
    // The length is given because a string made from the bare literal would end at the first zero
    // byte. The four bytes, lowest first, make 7.
    add(3, "Iron", 2, std::string("\7\0\0\0", 4));
    LogCapture log;
    ShareBBTableReader::ApplyAll(properties, data);
    EXPECT_TRUE(log.Has("Error_29313 DBType9 TableKey T"));
    EXPECT_EQ(Of<int>("", "Wood"), 5);
    EXPECT_FALSE(properties.globalTable.Contains("Stone"));
    EXPECT_EQ(Of<int>("T", "Iron"), 7);
}

}  // namespace
}  // namespace fg
