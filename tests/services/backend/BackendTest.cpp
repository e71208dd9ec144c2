#include "services/backend/BackendWorld.h"

#include "data/schema/MessageIO.h"
#include "db_mod.pb.h"
#include "engine/os/System.h"
#include "services/backend/ApiRequest.h"
#include "services/backend/StatisticsRecordRequest.h"

namespace fg {
namespace {

TEST_F(BackendTest, AnswersAreReadAsFarAsTheyCanBeTrusted) {
    const std::string deep = R"({"code": 0, "data": )" + std::string(1'000'000, '[');
    const struct {
        std::string body;
        int status;
        const char* shown;  ///< in the message for the player when it isn't done
    } cases[] = {
        {R"({"code": 0})", 200, nullptr},
        {R"({"code": 7})", 200, "7"},
        {R"({"code": 0, "logicError": 1303})", 200, "Error_61219"},
        {R"({"code": "0"})", 200, "5002"},
        {"[]", 200, "5002"},
        {"<html>", 200, "5003"},
        {"", 404, "404"},
        {deep + std::string(1'000'000, ']') + "}", 200, nullptr},
        {R"({"code": 0, "logicError": )" + deep.substr(20) + std::string(1'000'000, ']') + "}", 200, "Error_61219"},
    };
    for (const auto& [body, status, shown] : cases) {
        SCOPED_TRACE(body.substr(0, 40));
        LogCapture log;
        Answer("backend/Test", body, status);
        ApiRequest request;
        request.path = "/Test";
        EXPECT_EQ(Wait(ApiRequest::Run(std::move(request))), shown == nullptr);
        Run(0.4f);
        Node* message = ui.scenes.Find("Wiki/Core/MsgTF");
        ASSERT_EQ(message != nullptr, shown != nullptr);
        if (!shown) continue;
        EXPECT_NE(message->Get<Text>()->GetText().find(shown), std::string::npos) << message->Get<Text>()->GetText();
        ui.TapNode("Wiki/Core/OkBtn");
        Run(0.4f);
    }
    EXPECT_FALSE(ui.dialogs.HasOpenDialog()) << "nothing covers the screen any more";
}

TEST_F(BackendTest, ErrorsDontTellThePlayersAccount) {
    const std::string& id = account.AccountId();
    backend->ranks = "http://files/" + id;
    Answer("files/" + id, "There is no " + id + ", " + id, 404);
    LogCapture log;
    EXPECT_FALSE(Wait(ranks.Load()));
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_EQ(log.Lines()[0].find(id), std::string::npos) << log.Lines()[0];
}

TEST_F(BackendTest, WithoutServersNobodyIsAskedAndNothingIsSaid) {
    backend->address = backend->modTables = backend->modFiles = backend->ranks = "";
    account.Agree();
    LogCapture log;
    StatisticsRecordRequest::SendNewDeviceOnce();
    EXPECT_FALSE(Wait(flags.Refresh(true)));
    EXPECT_FALSE(Wait(ranks.Load()));
    EXPECT_TRUE(Wait(maps.Load(true))) << "no table is as it should be";
    EXPECT_TRUE(asked.empty());
    EXPECT_TRUE(log.Lines().empty()) << log.Lines()[0];
}

TEST_F(BackendTest, ANewDeviceIsToldOnceAndOnlyWithConsent) {
    StatisticsRecordRequest::SendNewDeviceOnce();
    EXPECT_TRUE(asked.empty());
    account.Agree();
    LogCapture log;
    for (int start = 0; start < 2; ++start) StatisticsRecordRequest::SendNewDeviceOnce();
    ASSERT_EQ(asked.size(), 2u);
    EXPECT_EQ(asked[0].fields[1].value.find("ZL_Download_"), 0u);
    EXPECT_EQ(asked[1].fields[1].value.find("ZL_New_"), 0u);
    for (const WebRequest& request : asked) {
        for (const WebField& field : request.fields) {
            EXPECT_EQ(field.value.find(account.AccountId()), std::string::npos) << "it says nothing about the player";
        }
    }
}

std::string Table(std::vector<ProtoEachMapInfo> list) {
    ProtoMapInfoWrap table;
    for (ProtoEachMapInfo& map : list) *table.add_list() = std::move(map);
    return WriteMessage(table);
}

ProtoEachMapInfo Map(const std::string& id, int version = 12) {
    ProtoEachMapInfo map;
    map.set_modid(id);
    map.set_mapversion(version);
    return map;
}

TEST_F(BackendTest, TheListOfMapsFollowsTheBackend) {
    Answer("backend/Keldra_Halvex/GetRemoteConfig", R"({"code":0,"data":{"db_mod":"one","showInReviewMod":true}})");
    ProtoEachMapInfo chatty = Map("fine");
    for (int i = 0; i < 1000; ++i) chatty.mutable_title()->append(i == 1 ? "\n\n\n" : "塔");
    Answer("tables/one", Table({Map("good"), Map("too-new", 13), Map("../../etc"), Map("good"),
                                Map("SingleMap_Defence_Lv1_v1"), chatty}));
    LogCapture log;
    EXPECT_TRUE(Wait(flags.Refresh(true)));
    EXPECT_TRUE(flags.CanSeeReviewMods());
    StartRoutine(&owner, [](RemoteTableCache& list) -> Routine<> { co_await list.Load(true); }(maps));
    EXPECT_TRUE(Wait(maps.Load(true)));
    EXPECT_EQ(std::ranges::count(asked, "http://tables/one", &WebRequest::address), 1) << "once for both";
    EXPECT_EQ(maps.All().size(), 2u);
    ASSERT_TRUE(maps.TryGet("fine"));
    EXPECT_FALSE(maps.IsGone("too-new")) << "an older version of it can be played";
    EXPECT_EQ(maps.TryGet("fine")->mod_tile().size(), 150u) << "whole characters";
    EXPECT_EQ(maps.TryGet("fine")->mod_tile().find('\n'), std::string::npos);

    // It is asked again after three minutes; what is damaged doesn't replace what was good.
    Answer("backend/Keldra_Halvex/GetRemoteConfig", R"({"code":0,"data":{"db_mod":"two","showInReviewMod":false}})");
    Answer("tables/two", "\xff\xff");
    const size_t askedBefore = asked.size();
    EXPECT_TRUE(Wait(flags.Refresh(true)));
    EXPECT_EQ(asked.size(), askedBefore);
    ui.Frame(181);
    EXPECT_TRUE(Wait(flags.Refresh(true)));
    EXPECT_FALSE(flags.CanSeeReviewMods());
    EXPECT_FALSE(Wait(maps.Load(true)));
    EXPECT_TRUE(maps.TryGet("good"));
    Answer("tables/two", Table({Map("old")}) + "\x0A\x02\x0A\x7F" + Table({Map("new")}));
    EXPECT_TRUE(Wait(maps.Load(true))) << "it is tried again";
    EXPECT_FALSE(maps.TryGet("good"));
    EXPECT_EQ(maps.All().size(), 2u) << "a broken record hides no other";
}

TEST_F(BackendTest, AnotherAccountHasMapsOfItsOwn) {
    const std::string address = "backend/Keldra_Halvex/Mod_GetUserAllMod";
    const std::string mine = R"({"ModID":"mine","Version":1,"FileType":2,"State":2})";
    Answer(address, R"({"code":0,"count":"3","data":[{"ModID":"broken"},)" + mine + ",7]}");
    LogCapture log;
    EXPECT_TRUE(Wait(ownMaps.RefreshIfStale()));
    EXPECT_TRUE(ownMaps.TryGetByModId("mine"));
    EXPECT_EQ(ownMaps.All().size(), 1u);
    Answer(address, R"({"code":0,"logicError":1303})");
    EXPECT_TRUE(Wait(ownMaps.RefreshIfStale())) << "nobody is asked again so soon";

    channel.Adapter().SwitchAccount();
    EXPECT_FALSE(Wait(ownMaps.RefreshIfStale()));
    EXPECT_FALSE(ownMaps.TryGetByModId("mine"));
    Node* message = ui.scenes.Find("Wiki/Core/MsgTF");
    ASSERT_TRUE(message);
    EXPECT_EQ(message->Get<Text>()->GetText(), "This account may not publish maps.");
}

TEST_F(BackendTest, AfterALostAnswerNobodyTrustsTheListOfOwnMaps) {
    Answer("backend/Keldra_Halvex/Mod_GetUserAllMod", R"({"code":0,"count":"0"})");
    EXPECT_TRUE(Wait(ownMaps.RefreshIfStale()));
    LogCapture log;
    EXPECT_FALSE(Wait(ownMaps.Delete("mine")));
    asked.clear();
    EXPECT_TRUE(Wait(ownMaps.RefreshIfStale()));
    EXPECT_EQ(asked.size(), 1u) << "perhaps it was deleted";
}

TEST(MapHotValue, CountsWhatPlayersDid) {
    ProtoEachMapInfo map;
    map.set_countfinishnormalgame(3);
    map.set_countlikemap(10);
    map.set_countgametotaltimepass(2);
    map.set_counthelltimepass(1);
    map.set_countdislikemap(4);
    EXPECT_EQ(MapHotValue::HotValue(map), 60 + 10 + 45);
    map.set_countdislikemap(7);
    map.set_authorkillpass(true);
    map.set_authorfinishnormalgame(true);
    map.set_authorhelltimepass(true);
    EXPECT_EQ(MapHotValue::HotValue(map), 60 + 1785 + 10 + 45 - 2);
    map.set_countfinishnormalgame(2'000'000'000);
    EXPECT_GT(MapHotValue::HotValue(map), 2'000'000'000);
}

TEST_F(BackendTest, RanksAreSortedAndThePlayersOwnScoreCountsAtOnce) {
    account.SetNickName("Tom");
    Answer("ranks",
           R"({"map": {"ZL_a": {"score": 5, "author": "A\\u00e9&amp;\\ud83d\\ude00"}, "ZL_b": {"score": 9}, "ZL_c": {},
                    "broken": {"score": "much"}, "none": 7, "": {"score": 8}}, "broken": "map"})");
    LogCapture log;
    EXPECT_TRUE(Wait(ranks.Load()));
    ASSERT_EQ(ranks.Ranks("map").size(), 3u);
    EXPECT_EQ(ranks.Ranks("map")[0].nickName, "Unknown");
    EXPECT_EQ(ranks.Ranks("map")[1].nickName, "Aé&😀");

    ranks.UpdateSelfScore("map", 7);
    account.SetNickName("Kim");
    ranks.UpdateSelfScore("map", 6);
    ASSERT_EQ(ranks.Ranks("map").size(), 4u);
    EXPECT_EQ(ranks.Ranks("map")[1].nickName, "Kim");
    EXPECT_EQ(ranks.Ranks("map")[1].score, 7);
    EXPECT_TRUE(ranks.Ranks("another").empty());

    backend->likes = "http://scores";
    Answer("scores", R"({"code": 100})");
    ranks.AddRankScore("map", 8);
    EXPECT_EQ(ranks.Ranks("map")[1].score, 8);
    Run(0.1f);
    std::vector<std::string> sent;
    for (const WebField& field : asked.back().fields) sent.push_back(field.name + "=" + field.value);
    ASSERT_EQ(sent.size(), 6u);
    sent.erase(sent.begin());  // the time
    EXPECT_EQ(sent, (std::vector<std::string>{"ac=addRankScore", "uniqueKey=map", "userID=" + channel.PublicUserId(),
                                              "author=Kim", "score=8"}));
}

TEST_F(BackendTest, NamesOfAnyLengthHoldUpNobody) {
    Answer("ranks", R"({"map": {"ZL_long": {"score": 1, "author": ")" + std::string(1'000'000, '&') + "\"}}}");
    const auto begin = WorkTime();
    EXPECT_TRUE(Wait(ranks.Load()));
    EXPECT_LT(WorkTime() - begin, std::chrono::seconds(3));
    ASSERT_EQ(ranks.Ranks("map").size(), 1u);
    EXPECT_LT(ranks.Ranks("map")[0].nickName.size(), 200u);
}

TEST_F(BackendTest, PlayersMayNameServersOfTheirOwn) {
    folder.Write("Backend.txt", "address \"https://mine\"\nHeader Key \"abc\"\nreviewers [7, 8]\nnonsense 1\n");
    LogCapture log;
    backend.reset();
    backend.emplace();
    EXPECT_EQ(backend->address, "https://mine");
    EXPECT_EQ(backend->headers.size(), 1u);
    EXPECT_EQ(backend->reviewers, (std::vector<std::string>{"7", "8"}));
    EXPECT_TRUE(log.Has("Backend.txt:4"));
}

}  // namespace
}  // namespace fg
