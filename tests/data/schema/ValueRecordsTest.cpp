/*
 * Sends value records through their stored form, protobuf messages or raw bytes, and compares what
 * comes back with what went in. Where something is lost on the way, the test changes its own copy
 * after writing it, so the comparison states exactly what is dropped. Damaged input has to give an
 * empty or zero value, and a LogCapture holds the messages that go with it. The last test has no
 * stored form: it reads script arguments by index as text or as numbers.
 */
#include <gtest/gtest.h>

#include <limits>

#include "data/schema/AnAInfo.h"
#include "data/schema/CustomBtnInfo.h"
#include "data/schema/FGArgArray.h"
#include "data/schema/OSOInitDTO.h"
#include "data/schema/PlayerVo.h"
#include "data/schema/ResourceAmounts.h"
#include "data/schema/TypedValue.h"
#include "proto_game_core.pb.h"

namespace fg {
namespace {

TEST(ValueRecords, AWaitingObjectKeepsAllButItsHeight) {
    OSOCreateBatchRecord record{.createType = 3,
                                .playerUID = "player",
                                .position = {12.5f, 3, 40.25f},
                                .rotationY = 90,
                                .metaID = "Goblin_Warrior",
                                .instanceID = "1f",
                                .shili = "Default_BadGuy",
                                .ext = {.isHaveData = true,
                                        .carryBuffList = {"Buff_Fire", "Buff_Poison"},
                                        .luaCustomTag = "boss",
                                        .csharpCustomTag = "carrier",
                                        .unitAIStrategy = MindType::Marching,
                                        .unitAIAttackOrder = {true, "Default_GoodGuy", true, {1, 2, 3}},
                                        .rawAnAInfo = {101, 1.5f, 2.5f, 30},
                                        .isRecordBatchCount = true}};
    // Written before the heights are cleared below, so the 3 in position and the 2 in firstPRIPos
    // really go in and have to come back as 0.
    const auto read = OSOCreateBatchRecord::FromProto(record.ToProto());
    record.position.y = 0;
    record.ext.unitAIAttackOrder.firstPRIPos.y = 0;
    EXPECT_EQ(read, record);

    // The flag rules the whole ext: buffs, tags and orders are still set in the record, yet a
    // default OSOInitDTO comes back.
    record.ext.isHaveData = false;
    EXPECT_EQ(OSOCreateBatchRecord::FromProto(record.ToProto()).ext, OSOInitDTO());
}

TEST(ValueRecords, ResourceAmountsAreReadOnlyFromTheirOwnBytes) {
    const ResourceAmounts amounts{1, 2, 3, 4, -5, -6, 7, 8};
    const std::string bytes = amounts.ToBytes();
    // 1.0f is 0x3F800000, stored with its lowest byte first. The length is given because the
    // literal begins with zero bytes and would otherwise end at once.
    EXPECT_EQ(bytes.substr(0, 4), std::string("\x00\x00\x80\x3F", 4));
    EXPECT_EQ(ResourceAmounts::FromBytes(bytes), amounts);
    // Eight floats take 32 bytes, so 28 bytes hold seven of them and the missing last one reads as
    // 0.
    EXPECT_EQ(ResourceAmounts::FromBytes(bytes.substr(0, 28)), (ResourceAmounts{1, 2, 3, 4, -5, -6, 7, 0}));
    EXPECT_TRUE(ResourceAmounts::FromBytes("").IsZero());

    engine::LogCapture log;
    // 27 bytes break off inside the seventh number. The six whole ones before it are dropped too,
    // instead of giving half a price.
    EXPECT_TRUE(ResourceAmounts::FromBytes(bytes.substr(0, 27)).IsZero());
    // Every amount here is non-zero, so the product holds only inf and -inf. Such amounts are
    // refused as a whole, and the message names them with their signs.
    EXPECT_TRUE(ResourceAmounts::FromBytes((amounts * std::numeric_limits<float>::infinity()).ToBytes()).IsZero());
    ASSERT_EQ(log.Lines().size(), 2u);
    EXPECT_NE(log.Lines()[1].find("iron inf, power -inf"), std::string::npos) << log.Lines()[1];
}

TEST(ValueRecords, ResourceAmountsAreRoundedHalfToEven) {
    // Halves are exact in binary, so these are true ties: 2.5 goes to 2, 3.5 to 4 and -2.5 to -2.
    // A difference is neither rounded nor stopped at zero: 2.5 - 3 stays -0.5.
    const ResourceAmounts amounts{.gold = 2.5f, .stone = 3.5f, .honor = -2.5f};
    EXPECT_EQ(amounts.GetRoundedAmount(ResourceKind::Gold), 2);
    EXPECT_EQ(amounts.GetRoundedAmount(ResourceKind::Stone), 4);
    EXPECT_EQ(amounts.GetRoundedAmount(ResourceKind::Honor), -2);
    EXPECT_EQ((amounts - ResourceAmounts{.gold = 3}).gold, -0.5f);
}

TEST(ValueRecords, AFactionsLevelsSurviveWithTheirOrder) {
    AnAInfo info;
    // Asking for a missing entry gives zero levels under the index asked for and adds nothing, as
    // the list compared below shows.
    EXPECT_EQ(info.GetLevelEntry(AnAInfo::kAll), Struct_AnA_Info(AnAInfo::kAll, 0, 0, 0));
    // The entry is a copy, so a change counts only once it is set. A set entry goes to the end: 1
    // gives {1}, 106 gives {1, 106}, and 1 again gives {106, 1} with level 2 for faction 1.
    for (int group : {1, 106, 1}) {
        auto entry = info.GetLevelEntry(group);
        entry.attackLevel += 1;
        info.SetLevelEntry(entry);
    }
    EXPECT_EQ(info.subTypeList, (std::vector<Struct_AnA_Info>{{106, 1, 0, 0}, {1, 2, 0, 0}}));
    EXPECT_EQ(AnAInfo::FromProto(info.ToProto(5)), info);

    // A file that was written before the faction had bought anything for all.
    EXPECT_EQ(AnAInfo::FromProto(Proto_GamePlay_AnA_ShiLi()).GetLevelEntry(AnAInfo::kAll).subTypeIndex, AnAInfo::kAll);
}

TEST(ValueRecords, CustomButtonsHaveTheirStoredForm) {
    const std::vector<Struct_CustomBtn_EachInfo> one = {{.uid = "b1", .costNum = 5}};
    // Field 2 with 6 bytes holds field 1, the two letters "b1", and field 5, the number 5. Fields
    // left at their defaults take no bytes.
    EXPECT_EQ(CustomBtnListToBytes(one), "\x12\x06\x0A\x02\x62\x31\x28\x05");
    const std::vector<Struct_CustomBtn_EachInfo> two = {one[0],
                                                        {"b2", "Gold", 1, "Icon", 2.5f, "OnClick", "Title", 3, 4}};
    EXPECT_EQ(CustomBtnListFromBytes(CustomBtnListToBytes(two)), two);

    engine::LogCapture log;
    // Six bytes are promised and one follows, so no button is made from the rest.
    EXPECT_TRUE(CustomBtnListFromBytes("\x12\x06\x0A").empty());
    EXPECT_EQ(CustomBtnListFromBytes(CustomBtnListToBytes(CustomBtnList(20'000))).size(), kMostCustomButtons);
    EXPECT_TRUE(log.Has("Error_78145"));
}

TEST(ValueRecords, ScriptArgumentsKeepTheirPlace) {
    const auto there = [](const TypedValue& value) { return FromTypedValue(ToTypedValue(value)); };
    EXPECT_EQ(there(true), TypedValue(true));
    EXPECT_EQ(there(2.5), TypedValue(2.5));
    // Whole numbers come back as floating point, so a caller can't expect an int64_t after the
    // trip.
    EXPECT_EQ(there(int64_t{7}), TypedValue(7.0));
    EXPECT_EQ(there(std::string()), TypedValue(std::string()));

    engine::LogCapture log;
    EXPECT_EQ(there({}), TypedValue(int64_t{0}));
    EXPECT_TRUE(log.Has("Error_19944"));
    EXPECT_TRUE(log.Has("Error_55998: 0"));
}

TEST(ValueRecords, APlayerIsStoredWithoutEmptyTowers) {
    PlayerVo player{.uid = "u",
                    .influenceID = "Default_GoodGuy",
                    .nickName = "名字",
                    .carryTowerArray = {"Tower_Archer", "", "Tower_Cannon"},
                    .storageArray = {{"Wall", 3}}};
    EXPECT_EQ(player.ShiLiHash(), 640172908);
    const auto read = PlayerVo::FromProto(player.ToProto());
    // Erased after writing, so the empty name did go into ToProto. The two other towers must keep
    // their order.
    std::erase(player.carryTowerArray, "");
    EXPECT_EQ(read, player);
}

TEST(FGArgArray, ReadsWhatScriptsGive) {
    const std::vector<TypedValue> args = {std::string("2.5"), int64_t{7}, 0.5, true, std::monostate(), std::string()};
    // There are seven results for six arguments: index 6 lies past the end and reads as nothing,
    // just like the monostate and the empty string.
    const std::optional<std::string> texts[] = {"2.5", "7", "0.5", "true", std::nullopt, std::nullopt, std::nullopt};
    const std::optional<float> numbers[] = {2.5f, 7.0f, 0.5f, 1.0f, 0.0f};
    for (size_t i = 0; i < std::size(texts); ++i) EXPECT_EQ(FGArgArray::TryGetString(args, i), texts[i]) << i;
    for (size_t i = 0; i < std::size(numbers); ++i) EXPECT_EQ(FGArgArray::TryGetFloat(args, i), numbers[i]) << i;
    // An empty string is an error when a number is wanted, while a monostate counts as 0 and an
    // index past the end gives nullopt.
    EXPECT_THROW(FGArgArray::TryGetFloat(args, 5), std::invalid_argument);
    EXPECT_EQ(FGArgArray::TryGetFloat(args, 6), std::nullopt);
}

}  // namespace
}  // namespace fg
