#include <chrono>

#include "core/Common.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Disk.h"
#include "engine/net/NetSession.h"
#include "engine/net/RawPeer.h"
#include "engine/net/TcpLinks.h"
#include "engine/os/Hash.h"
#include "lobby/LanGame.h"
#include "lobby/LanJoinCheck.h"
#include "net/NetMessageRouter.h"
#include "proto_game_core.pb.h"
#include "services/AccountStore.h"
#include "support/ScriptedAssets.h"
#include "world/objects/OSOFacade.h"

namespace fg {
namespace {

enum class Frame : uint8_t { Ready = 2, Changes = 6, Message = 8, Relay = 9 };

template <class... Values>
std::string Framed(Frame kind, const Values&... values) {
    WireWriter writer;
    writer(kind, values...);
    std::string framed;
    TcpLinks::AppendMessage(framed, writer.Data());
    return framed;
}

/// A message of the game, by its name.
template <class... Values>
std::string Say(std::string_view name, const Values&... values) {
    return Framed(Frame::Message, detail::HashName(name), values...);
}

std::string Times(int count, const std::string& text) {
    std::string all;
    for (int i = 0; i < count; ++i) all += text;
    return all;
}

const std::string kMapQuestion = Say("MapRequest");
const std::string kQuestions =
    kMapQuestion + Say("NetMsg_ClientRequest_InitSync_ShareBB") + Say("NetMsg_ClientRequest_InitSync_Influence");

/// What a map's script has given to the castle.
struct CastleWithButtons : ScriptedAssets {
    CastleWithButtons() {
        Script("Lua_Default_Homebase_Defence", R"(
            function Init()
                local castle = Share.Host_InstanceID
                local function Add(uid, price, rest, callback)
                    LowAPI.UpdateCustomBtnInfo(castle, {UID = uid, LuaCallback = callback, CostType = "Gold",
                                                        CostNum = price, CD = rest})
                end
                Add("dear", 1000000, 0, "Pay")
                Add("tired", 0, 100000, "Pay")
                Add("endless", 0, 0, "GoOn")
                LowAPI.MarkCustomBtnAsJustClick(castle, "tired")
            end
            function Pay() CMD("Reward", "Gold", 1000, "Influence", "Default_GoodGuy") end
            function GoOn() LowAPI.Active_EndlessMode() end
        )");
    }
};

/// Two friends play; a third program wishes them ill.
struct Hostile : CastleWithButtons, LanGame {
    static constexpr double kLongestPause = 1;  // seconds of work; less than a quarter without sanitizers
#ifdef __SANITIZE_ADDRESS__
    static constexpr int kMostMegaBytes = 100 + 256;  // the sanitizer keeps so much of what was freed
#else
    static constexpr int kMostMegaBytes = 100;
#endif

    void SetUp() override {
        Open();
        Join(guest);
        Reach(guest, AreInRoom(2));
        Begin({&host, &guest});
        memory = host.MegaBytes();
    }

    /// The host goes on all the time, and the guest sees it.
    void ExpectFairGame(const char* during, double seconds = 2) {
        using Watch = std::chrono::steady_clock;
        const auto begin = Watch::now();
        double longest = 0;
        while (Watch::now() < begin + std::chrono::duration<double>(seconds)) {
            const double before = host.SecondsOfWork();
            ASSERT_TRUE(IsPlaying(host.State())) << during << host.Complaints();
            longest = std::max(longest, host.SecondsOfWork() - before);
        }
        EXPECT_LT(longest, kLongestPause) << during;
        EXPECT_LT(host.MegaBytes() - memory, kMostMegaBytes) << during;
        const double now = host.State()["game"]["time"];
        Reach(guest, [&](const Json& state) { return IsPlaying(state) && state["game"]["time"] >= now; });
    }

    RawPeer Come() {
        RawPeer peer = RawPeer::ConnectTo(static_cast<uint16_t>(port));
        peer.Greet();
        return peer;
    }
    /// Who plays there, and what only they know.
    static Json EntriesOf(const LiveProgram& program) {
        return Json::parse(ReadWholeFile(program.DataFolder() / "Entries.json").value_or(""), nullptr, false);
    }

    /// What a guest and the host know of each other, and nobody else.
    std::string SeatKeyOf(const LiveProgram& program) {
        const auto secret = [](const LiveProgram& of) { return EntriesOf(of)["Key_Secret"].get<std::string>(); };
        return Sign(Sign("host", secret(host)), secret(program));
    }
    /// As which the others know them.
    std::string PlayerIdOf(const LiveProgram& program) { return AccountStore::PlayerIdOfSeat(SeatKeyOf(program)); }

    /// What a third player says to come back to the game: he has left it, and his program was changed meanwhile.
    std::string BeginWithATraitor() {
        LiveProgram other;
        Open();
        for (LiveProgram* program : {&guest, &other}) Join(*program);
        Reach(host, AreInRoom(3));
        Begin({&host, &guest, &other});
        other.Do("enter lobby");
        Reach(host, [](const Json& now) { return now["network"]["connections"] == 2; });
        return Say("NetMsg_JoinCheck_ClientRequest", std::string(), SeatKeyOf(other)) +
               Say("NetMsg_GamePlay_ClientRequest_JoinGame", PlayerIdOf(other));
    }

    /// Days may pass meanwhile.
    static float GoldWithoutIncome(const Json& state) {
        const float daily = state["daily"]["Default_GoodGuy"]["gold"];
        return state["game"]["gold"].get<float>() - state["game"]["day"].get<float>() * daily;
    }

    int memory = 0;
};

TEST_F(Hostile, AStrangerNeitherDisturbsNorLearnsAnything) {
    const std::string id = PlayerIdOf(guest);
    const struct {
        const char* what;
        std::string bytes;
    } attacks[] = {
        {"thousands of questions", Times(10'000, kQuestions)},
        {"some questions", Times(5, kQuestions)},
        {"relays of a megabyte", Times(20, Framed(Frame::Relay, uint8_t{11}, 7u, std::string(1'000'000, 'x')))},
        {"ready for all objects", Framed(Frame::Ready, 0u) + Framed(Frame::Ready, 1u) + Framed(Frame::Ready, 2u)},
        {"another's name", Say("NetMsg_JoinCheck_ClientRequest", id, std::string("key"))},
    };
    for (const auto& attack : attacks) {
        std::vector<RawPeer> peers;
        for (int i = 0; i < 4; ++i) peers.push_back(Come());
        for (const RawPeer& peer : peers) peer.Say(attack.bytes);
        ExpectFairGame(attack.what);
        EXPECT_EQ(host.State()["network"]["connections"], 2) << attack.what;
        for (const RawPeer& peer : peers) {
            const std::string heard = peer.Hear(50);
            EXPECT_LT(heard.size(), 250u) << attack.what;
            EXPECT_EQ(heard.find(id), std::string::npos) << attack.what;
        }
    }
}

TEST_F(Hostile, APlayersPlaceIsKept) {
    const std::string id = PlayerIdOf(guest);
    guest.Do("enter lobby");
    Reach(host, [](const Json& now) { return now["network"]["connections"] == 1; });
    std::vector<RawPeer> crowd;
    for (int i = 0; i < 60; ++i) crowd.push_back(Come());
    crowd.back().Say(Say("NetMsg_JoinCheck_ClientRequest", id, std::string("key")));
    Join(guest);
    Reach(guest, IsPlaying);
    EXPECT_EQ(host.State()["network"]["connections"], 2);
}

/// Whichever building has it.
std::string Press(const char* button) {
    std::string presses;
    for (uint32_t building = 1; building < 8; ++building)
        presses += Say("NetMsg_OperateBar_CustomBtn_ClickBtn", building, std::string(button));
    return presses;
}

TEST_F(Hostile, AGuestGoneBadStopsNobody) {
    const std::string entry = BeginWithATraitor();
    const struct {
        const char* what;
        std::string bytes;
    } attacks[] = {
        {"answers that he doesn't read", Times(1'500, kQuestions)},
        {"more than anybody could answer", Times(100'000, kQuestions)},
        {"large relays", Times(15, Framed(Frame::Relay, uint8_t{11}, 7u, std::string(60'000, 'x')))},
    };
    for (const auto& attack : attacks) {
        const RawPeer bad = Come();
        bad.Say(entry);
        Reach(host, [](const Json& now) { return now["network"]["connections"] == 3; });
        bad.Say(attack.bytes);
        ExpectFairGame(attack.what, 4);
    }
}

std::string Build(const char* metaID, Vec3 place, int createType = OSOFacade::kPaid) {
    return Say("Struct_NetLinkMessage_OSOFacade_CreateNew", place, std::string(metaID), 0.0f, createType);
}

/// How often the host has refused a wish.
size_t CountRefusals(const std::string& heard) {
    WireWriter writer;
    writer(Frame::Message, detail::HashName("DeedRefused"));
    size_t count = 0;
    for (size_t at = 0; (at = heard.find(writer.Data(), at)) != std::string::npos; ++at) ++count;
    return count;
}

std::string SetGold(float gold) {
    Proto_ShareBB_EachRecord record;
    record.set_db_type(1);
    record.set_tablekey("GlobalTable");
    record.set_recordkey("Economy_Dynamic_Default_GoodGuy");
    record.set_recorddata_bytes(std::string(reinterpret_cast<const char*>(&gold), sizeof(gold)));
    return Say("Msg_Changed", WriteMessage(record));
}

TEST_F(Hostile, AChangedGuestGainsNothing) {
    const std::string entry = BeginWithATraitor();
    const std::string victim = EntriesOf(guest)["Key_DeviceAccountId"];
    constexpr float kNaN = std::numeric_limits<float>::quiet_NaN();
    constexpr Vec3 kFree(24.5f, 0, 24.5f);
    constexpr Vec3 kFarthest(std::numeric_limits<float>::max(), 0, std::numeric_limits<float>::lowest());
    const struct {
        const char* what;
        std::string bytes;
        const char* answer;  // a text's key; nothing when the host is silent
    } attempts[] = {
        {"what nobody offers", Build("Homebase_Defence_Lv1", kFree), "Build/NotOffered"},
        {"a later level", Build("House_Lv2", kFree), "Build/NotOffered"},
        {"nothing known", Build("", kFree), "Build/NotOffered"},
        {"for nothing", Build("House_Lv1", kFree, OSOFacade::kFree), "Build/NotOffered"},
        {"as a new level", Build("House_Lv1", kFree, OSOFacade::kLevelUp), "Build/NotOffered"},
        {"from an empty store", Build("House_Lv1", kFree, OSOFacade::kFromStock), "Build/NoneLeft"},
        {"far outside", Build("House_Lv1", Vec3(1e30f, 0, -1e30f)), "Manual/DragDropErrorHint_InTheWay"},
        {"a place that is none", Build("House_Lv1", Vec3(kNaN, 0, 24)), "Manual/DragDropErrorHint_"},
        {"half a wish", Say("Struct_NetLinkMessage_OSOFacade_CreateNew", kFree), ""},
        {"the enemy's portals pulled down", Say("TearDown", 1u) + Say("TearDown", 2u) + Say("TearDown", 3u),
         "Deed/TooLate"},
        {"a building that is none turned", Say("Turn", ~0u), "Deed/TooLate"},
        {"a skill far away", Say("UseHeroSkill", std::numeric_limits<int>::max(), kFree), "Hero/NotLearned"},
        {"a skill too early", Say("UseHeroSkill", 0, kFree), "Hero/NotLearned"},
        {"two skills for one point", Say("LearnHeroSkill", 0, 0) + Say("LearnHeroSkill", 1, 0), "Hero/NoSkillPoint"},
        {"a skill again and again, at the end of the world",
         Times(10, Say("UseHeroSkill", 0, kFarthest)) + Say("UseHeroSkill", 0, kFree), "Hero/NotReady"},
        {"a hero sent there", Say("CommandHero", kFarthest, 0u), ""},
        {"a hero sent against his friends", Say("CommandHero", kFree, 1u) + Say("CommandHero", kFree, ~0u), ""},
        {"a wave that isn't told", Say("NetMsg_ClientRequest_WaveAlert_EarlyFinish", std::string("1")),
         "Deed/WaveCannotBeCalled"},
        {"a button that isn't there", Press("none"), "Deed/NothingHappens"},
        {"a button that is too dear", Press("dear"), "Short/RoomForGold"},
        {"a button that rests", Press("tired"), "Manual/Toast_CustomBtn_CD"},
        {"gold", SetGold(1e9f), ""},
        {"a victory", Framed(Frame::Relay, uint8_t{12}, NetMessageRouter::kGlobalReceiver), ""},
        {"a reward", Framed(Frame::Relay, uint8_t{13}, NetMessageRouter::kGlobalReceiver), ""},
        {"changes of all objects", Framed(Frame::Changes, std::string("\x02\x03\x00\x01\x05", 5)), ""},
    };
    const RawPeer bad = Come();
    bad.Say(entry);
    Reach(host, [](const Json& now) {
        return now["network"]["connections"] == 3 && now["objects"]["Default_GoodGuy"]["Hero_Knight"] == 3;
    });
    const std::string impossible = Say("LearnHeroSkill", -1, 0), isImpossible = "Hero/NotThere";
    const Json before = host.State();
    for (const auto& attempt : attempts) {
        bad.Say(attempt.bytes + impossible);  // once that is refused, all before it is answered
        const std::string heard = bad.HearUntil(isImpossible);
        EXPECT_NE(heard.find(attempt.answer), std::string::npos) << attempt.what << heard;
        EXPECT_EQ(CountRefusals(heard) == 1, !*attempt.answer) << attempt.what;
        const Json now = host.State();
        EXPECT_EQ(now["objects"], before["objects"]) << attempt.what;
        EXPECT_EQ(GoldWithoutIncome(now), GoldWithoutIncome(before)) << attempt.what;
        EXPECT_EQ(now["network"]["connections"], 3) << attempt.what;
    }

    // Faster than the host counts who is still free to work there: one is.
    std::string towers, wishes;
    for (int x = 21; x < 35; x += 2) towers += fmt::format("create Tower_Archer_Lv1 {} 21\n", x);
    host.Do(towers + "wait 0.5");
    EXPECT_EQ(host.State()["daily"]["Default_GoodGuy"]["population"], 1);
    for (int x = 25; x < 28; x += 2) wishes += Build("Tower_Archer_Lv1", Vec3(x, 0, 24));
    bad.Say(wishes);
    EXPECT_NE(bad.HearUntil("Short/Population").find("Short/Population"), std::string::npos);
    EXPECT_EQ(host.State()["objects"]["Default_GoodGuy"]["Tower_Archer_Lv1"], 8);

    bad.Say(Press("endless") + impossible);
    bad.HearUntil(isImpossible);
    host.Do("give 1000");
    EXPECT_TRUE(host.State().is_object());
    constexpr int kNothingSold = 4, kArmour = 2, kAnyLevel = -1, kOfAFriend = 0, kAfterOneInVain = 2;
    bad.Say(Say("NetMsg_ClientRequest_AnA_LevelUp", kArmour, 0u, kAnyLevel));
    const struct {
        int type, seenLevel;
        const char* answer;
    } levels[] = {{kNothingSold, kAnyLevel, "Deed/TooLate"},
                  {kArmour, kOfAFriend, "Deed/TooLate"},
                  {kArmour, kAfterOneInVain, "Short/"}};
    for (const auto& [type, seenLevel, answer] : levels) {
        bad.Say(Say("NetMsg_ClientRequest_AnA_LevelUp", type, 0u, seenLevel));
        EXPECT_NE(bad.HearUntil(answer).find(answer), std::string::npos) << type << " " << seenLevel;
    }
}

}  // namespace
}  // namespace fg
