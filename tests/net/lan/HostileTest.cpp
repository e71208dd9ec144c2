#include <chrono>

#include "core/Common.h"
#include "engine/files/Disk.h"
#include "engine/net/NetSession.h"
#include "engine/net/RawPeer.h"
#include "engine/net/TcpLinks.h"
#include "engine/os/Hash.h"
#include "net/lan/LanGame.h"
#include "net/lan/LanJoinCheck.h"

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

/// Two friends play; a third program wishes them ill.
struct Hostile : LanGame {
    static constexpr double kLongestPause = 1;  // real seconds; less than a quarter when nothing else runs
    static constexpr int kMostMegaBytes = 100;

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
            const auto asked = Watch::now();
            ASSERT_TRUE(IsPlaying(host.State())) << during << host.Complaints();
            longest = std::max(longest, std::chrono::duration<double>(Watch::now() - asked).count());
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

    int memory = 0;
};

TEST_F(Hostile, AStrangerNeitherDisturbsNorLearnsAnything) {
    const std::string id = EntriesOf(guest)["Key_DeviceAccountId"];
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
    const std::string id = EntriesOf(guest)["Key_DeviceAccountId"];
    guest.Do("enter lobby");
    Reach(host, [](const Json& now) { return now["network"]["connections"] == 1; });
    std::vector<RawPeer> crowd;
    for (int i = 0; i < 60; ++i) crowd.push_back(Come());
    crowd.back().Say(Say("NetMsg_JoinCheck_ClientRequest", id, std::string("key")));
    Join(guest);
    Reach(guest, IsPlaying);
    EXPECT_EQ(host.State()["network"]["connections"], 2);
}

TEST_F(Hostile, AGuestGoneBadStopsNobody) {
    LiveProgram other;
    Open();
    for (LiveProgram* program : {&guest, &other}) Join(*program);
    Reach(host, AreInRoom(3));
    Begin({&host, &guest, &other});
    const Json entries = EntriesOf(other), hosts = EntriesOf(host);
    other.Do("enter lobby");
    Reach(host, [](const Json& now) { return now["network"]["connections"] == 2; });

    const std::string id = entries["Key_DeviceAccountId"];
    const std::string key =
        Sign(Sign("host", hosts["Key_Secret"].get<std::string>()), entries["Key_Secret"].get<std::string>());
    const std::string entry =
        Say("NetMsg_JoinCheck_ClientRequest", id, key) + Say("NetMsg_GamePlay_ClientRequest_JoinGame", id);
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

}  // namespace
}  // namespace fg
