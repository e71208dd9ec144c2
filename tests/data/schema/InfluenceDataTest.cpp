/*
 * Checks that influences survive being turned into their stored form and back, and that older or
 * faulty data still gives a usable list. Each test builds a Proto_Influence_SaveData, from the
 * defaults or by hand, reads it with FromProto and compares the result.
 */
#include "data/schema/InfluenceData.h"

#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "proto_game_core.pb.h"

namespace fg {
namespace {

using enum InfluenceRelation;

TEST(InfluenceData, ComesBackAsItWasStored) {
    std::vector<InfluenceData> influences = InfluenceData::Defaults(MapMode::Defence);
    // Colors are stored as two hex digits a channel, so only multiples of 1/255 come back exactly:
    // 36 is 24 in hex.
    influences[0].color = {1, 36 / 255.0f, 0, 1};
    influences[0].bornTile = {12, 30};
    influences[0].customTagList = {"a", "b"};
    influences[1].color = {0, 0, 1, 1};
    influences[1].sortOrder = 4;
    Proto_Influence_SaveData stored = InfluenceData::ToProto(influences);
    EXPECT_EQ(stored.influencelist(0).color(), "#FF2400");
    EXPECT_EQ(InfluenceData::FromProto(stored), influences);
    EXPECT_EQ(influences[0].HashID(), 640172908);
}

TEST(InfluenceData, FilesOfTheFirstFormatKnewOnlyAllies) {
    Proto_Influence_SaveData stored;
    // A names B, B names nobody and C names A. An alliance counts only for the side that names it,
    // so A is allied to B while B is hostile to A; whoever isn't named is hostile.
    const std::pair<const char*, const char*> allies[] = {{"A", "B"}, {"B", nullptr}, {"C", "A"}};
    for (const auto& [id, ally] : allies) {
        Proto_Influence_Each& entry = *stored.add_influencelist();
        entry.set_id(id);
        entry.set_color("#FFFFFF");
        if (ally) entry.add_relationshiplist(ally);
    }
    std::vector<InfluenceData> read = InfluenceData::FromProto(stored);
    ASSERT_EQ(read.size(), 3u);
    using Relations = std::map<std::string, InfluenceRelation>;
    EXPECT_EQ(read[0].relations, (Relations{{"B", Ally}, {"C", Hostile}}));
    EXPECT_EQ(read[1].relations, (Relations{{"A", Hostile}, {"C", Hostile}}));
    EXPECT_EQ(read[2].relations, (Relations{{"A", Ally}, {"B", Hostile}}));
}

TEST(InfluenceData, MistakesCostNoMoreThanThemselves) {
    Proto_Influence_SaveData stored = InfluenceData::ToProto(InfluenceData::Defaults(MapMode::TD));
    *stored.add_influencelist() = stored.influencelist(0);
    // Set after the first entry was copied to the end, so the two differ in color. Orange in the
    // result shows that the first of two equal IDs is kept.
    stored.mutable_influencelist(0)->set_color("Orange");
    stored.mutable_influencelist(1)->set_color("brownish");
    Random random{1};
    LogCapture log;
    std::vector<InfluenceData> read = InfluenceData::FromProto(stored);
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(read[1].id, InfluenceData::kBadGuy);
    EXPECT_EQ(read[0].color, Color(1, 165 / 255.0f, 0));
    // An unknown color is logged, but its entry stays in the list.
    EXPECT_TRUE(log.Has("brownish"));
    EXPECT_TRUE(log.Has("Error_91920"));
}

}  // namespace
}  // namespace fg
