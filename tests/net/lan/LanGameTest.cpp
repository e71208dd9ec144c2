#include <gtest/gtest.h>

#include "support/LiveProgram.h"

namespace fg {
namespace {

using Json = nlohmann::json;
constexpr const char* kMap = "SingleMap_Defence_Lv1_v1";

bool IsIn(const Json& state, const char* scene) {
    return state.is_object() && state["scene"] == scene && state["ready"] == true;
}

bool AreInRoom(const Json& state, size_t players) {
    return IsIn(state, "LanGameRoom") && state.contains("room") && state["room"].size() == players;
}

bool AreReady(const Json& state, size_t players) {
    return AreInRoom(state, players) &&
           std::ranges::all_of(state["room"], [](const Json& player) { return player["ready"] == true; });
}

/// Friends, each with a program of their own.
struct LanGame : testing::Test {
    void Open() {
        host.Do(std::string("enter room ") + kMap);
        const Json state = host.Until([](const Json& now) { return AreInRoom(now, 1); });
        ASSERT_TRUE(AreInRoom(state, 1)) << state << host.Complaints();
        port = state["network"]["port"];
    }
    void Join(LiveProgram& program) { program.Do("enter join 127.0.0.1 " + std::to_string(port)); }

    LiveProgram host, guest;
    int port = 0;
};

TEST_F(LanGame, TapsAloneLeadIntoAGameWithFriends) {
    Open();  // installs the map
    host.Do(
        "enter lobby\nwait 1.5\ntap Group_Create/Btn\nuntil 9 tree MapFileSystem\nwait 1\ntap \"First island\"\nwait "
        "0.5\n"
        "tap GroupBtn/Btn_Start");
    Json state = host.Until([](const Json& now) { return AreInRoom(now, 1); });
    ASSERT_TRUE(AreInRoom(state, 1)) << state << host.Complaints();
    port = state["network"]["port"];

    guest.Do(
        "enter lobby\nwait 1.5\ntap Group_Join/Btn\nuntil 9 tree JoinMethod\nwait 0.5\ntap Type_Manual\n"
        "until 9 tree JoinByIp\nwait 0.5\ntap Core/InputTF_IP\ntype \"127.0.0.1:" +
        std::to_string(port) + "\"\nkey Return\ntap JoinByIp/Core/OkBtn");
    state = guest.Until([](const Json& now) { return AreInRoom(now, 2); });
    ASSERT_TRUE(AreInRoom(state, 2)) << state << guest.Complaints();

    for (LiveProgram* program : {&host, &guest}) program->Do("until 9 tree Btn_Ready\nwait 2.5\ntap Btn_Ready");
    state = host.Until([](const Json& now) { return AreReady(now, 2); });
    ASSERT_TRUE(AreReady(state, 2)) << state << guest.Complaints();
    EXPECT_EQ(state["room"][1]["faction"], "Default_GoodGuy");
    EXPECT_EQ(state["room"][1]["towers"].size(), 5u);
    EXPECT_EQ(state["room"][0]["name"].dump() + state["room"][1]["name"].dump(), "\"Player 1\"\"Player 2\"");
    host.Do("until 5 tree \"Everybody is ready\"\ntap GroupBtn/Btn_Start");
    const auto isPlaying = [](const Json& now) { return IsIn(now, "GamePlay"); };
    for (LiveProgram* program : {&host, &guest}) {
        state = program->Until(isPlaying);
        EXPECT_TRUE(isPlaying(state)) << state << program->Complaints();
    }
    host.Do("create House_Lv1 24 26\ncreate Wall_Lv1 28 22\ncreate Wall_Lv1 29 22\nremove 28 22");
    const Json built = {{"Homebase_Defence_Lv1", 1}, {"House_Lv1", 1}, {"Wall_Lv1", 1}};
    const auto isBuilt = [&](const Json& now) { return isPlaying(now) && now["objects"]["Default_GoodGuy"] == built; };
    state = guest.Until(isBuilt);
    EXPECT_TRUE(isBuilt(state)) << state << guest.Complaints();
    EXPECT_EQ(state["game"]["players"], host.State()["game"]["players"]);
    EXPECT_GT(state["game"]["time"], 0);
    EXPECT_EQ(state["game"]["gold"], 500);

    guest.Do("enter lobby");
    const auto isAlone = [](const Json& now) { return now["network"]["connections"] == 1; };
    EXPECT_TRUE(isAlone(host.Until(isAlone)));
    Join(guest);
    state = guest.Until(isBuilt);
    EXPECT_TRUE(isBuilt(state)) << "can't come back: " << state << guest.Complaints();
    EXPECT_EQ(state["objects"], host.State()["objects"]);
    LiveProgram stranger;
    Join(stranger);
    stranger.Do("until 5 tree \"can't let you in\"");
    EXPECT_TRUE(stranger.State().is_object()) << stranger.Complaints();

    host.Do("enter lobby");
    guest.Do("until 20 tree \"The other game has ended.\"\nwait 0.5\ntap Message/Core/OkBtn");
    state = guest.Until([](const Json& now) { return IsIn(now, "LanGameLobby"); });
    EXPECT_TRUE(IsIn(state, "LanGameLobby")) << state << guest.Complaints();
}

TEST_F(LanGame, GuestsComeBackToTheLobbyWhenTheHostLeaves) {
    Open();
    Join(guest);
    guest.Until([](const Json& now) { return AreInRoom(now, 2); });
    host.Do("enter lobby");
    const Json state = guest.Until([](const Json& now) { return IsIn(now, "LanGameLobby"); });
    EXPECT_TRUE(IsIn(state, "LanGameLobby")) << state << guest.Complaints();
    EXPECT_EQ(state["network"]["role"], "none");
    guest.Do("until 5 tree \"The other game has ended.\"");
    EXPECT_TRUE(guest.State().is_object()) << guest.Complaints();
}

}  // namespace
}  // namespace fg
