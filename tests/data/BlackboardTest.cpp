#include <gtest/gtest.h>

#include "core/CoreWorld.h"
#include "core/events/FarrowgateFacade.h"
#include "data/blackboard/FGBlackboardRegistry.h"

namespace fg {
namespace {

struct BlackboardTest : testing::Test {
    CoreWorld world;
    Trackable owner;
    std::string log;
    FGBlackboardRegistry registry{4,
                                  {&owner, [this](ShareBB_Value& value) { log += "send " + value.RecordKey() + " "; }}};
    ShareBB_Table& table = registry.GetOrCreate("Goblin_1");

    void Listen(const std::string& key) {
        FarrowgateFacade::NOTIFY().AddListener(key, &owner, [this, key](ShareBB_Value*) { log += key + " "; });
    }
};

TEST_F(BlackboardTest, AChangeIsSentAndTold) {
    auto& level = table.GetOrCreate<ShareBB_Int>("Level");
    EXPECT_EQ(&level, &table.GetOrCreate<ShareBB_Int>("Level"));
    Listen("ShareBB_1_Level");
    level.onChanged.Add(&owner, [this] { log += "changed "; });
    level.SetValue(3);
    EXPECT_EQ(log, "send Level changed ShareBB_1_Level ");
    level.SetValue(3);
    level.ApplyBytes(level.ToBytes());
    EXPECT_EQ(log, "send Level changed ShareBB_1_Level changed ShareBB_1_Level ");
    EXPECT_THROW(table.GetOrCreate<ShareBB_String>("Level"), std::logic_error);

    level.onChanged.Add(&owner, [&] { level.RemoveFromTable(); });
    level.SetValue(4);
    EXPECT_FALSE(table.Contains("Level"));
}

TEST_F(BlackboardTest, WhatIsChangedInATableThatWasTakenOutIsNotSent) {
    const std::unique_ptr<ShareBB_Table> taken = registry.Take("Goblin_1");
    taken->GetOrCreate<ShareBB_Int>("Level").SetValue(3);
    EXPECT_EQ(log, "");
}

TEST_F(BlackboardTest, EveryValueOfARemovedTableIsTold) {
    for (const char* key : {"A", "B"}) {
        table.GetOrCreate<ShareBB_Bool>(key);
        Listen(std::string("ShareBB_2_") + key);
    }
    registry.GetOrCreate("Other");
    EXPECT_FALSE(registry.Rename("Goblin_1", "Other"));
    EXPECT_TRUE(registry.Rename("Goblin_1", "Parked"));
    EXPECT_EQ(registry.TryGet("Parked")->TableKey(), "Goblin_1");
    EXPECT_TRUE(registry.Remove("Parked"));
    EXPECT_FALSE(registry.Remove("Parked"));
    EXPECT_TRUE(log == "ShareBB_2_A ShareBB_2_B " || log == "ShareBB_2_B ShareBB_2_A ") << log;
}

template <class Value>
std::string Stored(decltype(std::declval<Value>().Value()) content) {
    Value value;
    value.SetValue(content);
    std::unique_ptr<ShareBB_Value> copy = MakeShareBBValue(Value::kRecordDataType);
    EXPECT_TRUE(copy->ApplyBytes(value.ToBytes()));
    EXPECT_EQ(copy->ToBytes(), value.ToBytes());
    return value.ToBytes();
}

TEST_F(BlackboardTest, ValuesHaveTheirStoredForm) {
    using namespace std::string_literals;
    EXPECT_EQ(Stored<ShareBB_Bool>(true), "\x01"s);
    EXPECT_EQ(Stored<ShareBB_Int>(-2), "\xFE\xFF\xFF\xFF"s);
    EXPECT_EQ(Stored<ShareBB_UInt>(4294967295u), "\xFF\xFF\xFF\xFF"s);
    EXPECT_EQ(Stored<ShareBB_Float>(1), "\0\0\x80\x3F"s);
    EXPECT_EQ(Stored<ShareBB_String>("a"), "\x01"s + "a");
    EXPECT_EQ(Stored<BBValue_StringList>({"a", ""}), "\x02\0\0\0\x01"s + "a\0"s);
    EXPECT_EQ(Stored<ShareBB_Vector3>({1, 2, 3}), "\0\0\x80\x3F\0\0\0\x40\0\0\x40\x40"s);
    EXPECT_EQ(Stored<ShareBB_Vector3Int>({1, -1, 0}), "\x01\0\0\0\xFF\xFF\xFF\xFF\0\0\0\0"s);
    EXPECT_EQ(Stored<BBValue_Bytes>("a\0b"s), "a\0b"s);
    EXPECT_EQ(Stored<ShareBB_Resource>({.gold = 5}).size(), 32u);
    EXPECT_FALSE(Stored<BBValue_Struct>({1, 2, 3, 4}).empty());
    EXPECT_FALSE(Stored<ShareBB_CustomBtnList>({{.uid = "x"}}).empty());
}

TEST_F(BlackboardTest, BrokenBytesChangeNothing) {
    auto& list = table.GetOrCreate<BBValue_StringList>("List");
    list.SetValue({"kept"});
    LogCapture complaints;
    using namespace std::string_literals;
    for (const std::string& bytes : {""s, "\x02\0\0\0\x01"s + "a", "\xFF\xFF\xFF\x7F\0"s, "\0\0\0\0x"s})
        EXPECT_FALSE(list.ApplyBytes(bytes));
    EXPECT_EQ(list.Value(), std::vector<std::string>{"kept"});
    EXPECT_FALSE(MakeShareBBValue(14));
    EXPECT_TRUE(complaints.Has("Error_97586: 14"));
}

}  // namespace
}  // namespace fg
