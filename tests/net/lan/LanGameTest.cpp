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

TEST_F(LanGame, FriendsMeetInTheRoomAndPlayTogether) {
    Open();
    Join(guest);
    Json state = guest.Until([](const Json& now) { return AreInRoom(now, 2); });
    ASSERT_TRUE(AreInRoom(state, 2)) << state << guest.Complaints();
    EXPECT_NE(state["room"][0]["mine"], state["room"][1]["mine"]);

    // The map has but one side for players, so they are on it already.
    host.Do("room start\nroom ready\nroom start");
    guest.Do("wait 0.5\nroom ready");
    state = host.Until([](const Json& now) { return AreReady(now, 2); });
    ASSERT_TRUE(AreReady(state, 2)) << "began before everybody was ready: " << state;
    EXPECT_EQ(state["room"][1]["faction"], "Default_GoodGuy");
    EXPECT_GT(state["room"][1]["towers"], 0);

    host.Do("room start");
    for (LiveProgram* program : {&host, &guest}) {
        state = program->Until([](const Json& now) { return IsIn(now, "GamePlay"); });
        EXPECT_TRUE(IsIn(state, "GamePlay")) << state << program->Complaints();
    }

    host.Do("create House_Lv1 24 26\ncreate Wall_Lv1 28 22\ncreate Wall_Lv1 29 22\nremove 28 22");
    const Json built = {{"Homebase_Defence_Lv1", 1}, {"House_Lv1", 1}, {"Wall_Lv1", 1}};
    state = guest.Until([&](const Json& now) { return now["objects"]["Default_GoodGuy"] == built; });
    EXPECT_EQ(state["objects"]["Default_GoodGuy"], built) << guest.Complaints();
    EXPECT_EQ(state["objects"], host.State()["objects"]);
}

TEST_F(LanGame, TapsAloneLeadIntoAGameWithFriends) {
    Open();  // installs the map
    host.Do(
        "enter lobby\nwait 1.5\ntap Group_Create/Btn\nuntil 9 tree MapFileSystem\nwait 1\ntap \"First island\"\nwait "
        "0.5\n"
        "tap GroupBtn/Btn_Start");
    Json state = host.Until([](const Json& now) { return AreInRoom(now, 1); });
    ASSERT_TRUE(AreInRoom(state, 1)) << state << host.Complaints();

    guest.Do(
        "enter lobby\nwait 1.5\ntap Group_Join/Btn\nuntil 9 tree JoinMethod\nwait 0.5\ntap Type_Manual\n"
        "until 9 tree JoinByIp\nwait 0.5\ntap Core/InputTF_IP\ntype \"127.0.0.1:" +
        state["network"]["port"].dump() + "\"\nkey Return\ntap JoinByIp/Core/OkBtn");
    state = guest.Until([](const Json& now) { return AreInRoom(now, 2); });
    ASSERT_TRUE(AreInRoom(state, 2)) << state << guest.Complaints();

    for (LiveProgram* program : {&host, &guest}) program->Do("wait 1.5\ntap Btn_Ready");
    state = host.Until([](const Json& now) { return AreReady(now, 2); });
    ASSERT_TRUE(AreReady(state, 2)) << state << guest.Complaints();
    host.Do("tap GroupBtn/Btn_Start");
    for (LiveProgram* program : {&host, &guest}) {
        state = program->Until([](const Json& now) { return IsIn(now, "GamePlay"); });
        EXPECT_TRUE(IsIn(state, "GamePlay")) << state << program->Complaints();
    }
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
