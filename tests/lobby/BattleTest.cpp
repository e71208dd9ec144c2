#include <thread>

#include "lobby/LanGame.h"

namespace fg {
namespace {

struct FriendsInBattle : LanGame {
    /// What must be the same for everybody.
    static Json Shared(LiveProgram& program) {
        const Json state = program.State();
        Json shared;
        for (const char* key : {"objects", "lives", "stock", "daily"}) shared[key] = state.value(key, Json());
        shared["seen"] = state["fog"]["seen"];
        shared["day"] = state["game"]["day"];
        shared["players"] = state["game"]["players"];
        return shared;
    }
    /// News take a moment to arrive, and meanwhile the game goes on.
    void ExpectAlike(const char* when) {
        constexpr int kMostTries = 500;
        constexpr double kMissed = 0.04;  // of the land: whoever has few frames misses a glance of somebody who runs
        for (LiveProgram* program : {&guest, &other}) {
            Json own, theirs;
            for (int i = 0; i < kMostTries; ++i) {
                own = Shared(host), theirs = Shared(*program);
                if (own == theirs) break;
                std::this_thread::sleep_for(std::chrono::milliseconds(100));
            }
            EXPECT_EQ(own, theirs) << when;
            const auto known = [](LiveProgram& one) { return one.State()["fog"]["known"].get<double>(); };
            double away = 1;
            for (int i = 0; i < kMostTries && away > kMissed; ++i) away = std::abs(known(host) - known(*program));
            EXPECT_LE(away, kMissed) << when;
        }
    }
    static bool IsBeaten(const Json& state) {
        return IsPlaying(state) && state["objects"]["Default_BadGuy"].size() == 1;
    }

    LiveProgram other;
};

TEST_F(FriendsInBattle, AllSeeTheSameFightAlsoWhoComesInTheMiddle) {
    Open();
    Join(guest);
    Join(other);
    Reach(host, AreInRoom(3));
    Begin({&host, &guest, &other});
    guest.Do("build Tower_Archer_Lv1 34 26");
    other.Do("build House_Lv1 24 24");
    Reach(host, [](const Json& now) {
        const Json& built = now["objects"]["Default_GoodGuy"];
        return built.contains("Tower_Archer_Lv1") && built.contains("House_Lv1");
    });
    ExpectAlike("before the wave");

    host.Do(
        "create Goblin_Infentry 35 29 Default_BadGuy\ncreate Goblin_Bolt 36 29 Default_BadGuy\n"
        "create Goblin_Skinny 34 30 Default_BadGuy");
    other.Do("enter lobby");
    guest.Do("until 30 tree \"has left the game\"");
    Reach(host, [](const Json& now) { return now["network"]["connections"] == 2; });
    Join(other);
    guest.Do("until 30 tree \"is back\"");
    Reach(other, IsPlaying);
    for (LiveProgram* program : {&host, &guest, &other}) Reach(*program, IsBeaten);
    ExpectAlike("after the wave");
    host.Do("hit 30 30 99999 Default_BadGuy");
    for (LiveProgram* program : {&host, &guest, &other})
        Reach(*program, [](const Json& now) { return now.value("result", "") == "lost"; });
    ExpectAlike("at the end");
    other.Do("enter lobby");
    Reach(host, [](const Json& now) { return now["network"]["connections"] == 2; });
    Join(other);
    Reach(other, [](const Json& now) { return now.value("result", "") == "lost"; });
    for (LiveProgram* program : {&guest, &other}) EXPECT_EQ(program->Complaints(), "");
}

TEST_F(FriendsInBattle, AllAreTogetherAgainAfterTheHostHasSlept) {
    Open();
    Join(guest);
    Join(other);
    Reach(host, AreInRoom(3));
    Begin({&host, &guest, &other});
    host.Sleep(std::chrono::seconds(13));  // longer than anybody waits for a sign of life
    const auto areAllHere = [](const Json& now) {
        return IsPlaying(now) && now["objects"]["Default_GoodGuy"].value("Hero_Knight", 0) == 3;
    };
    for (LiveProgram* program : {&guest, &other}) Reach(*program, areAllHere);
    ExpectAlike("together again");
}

TEST_F(FriendsInBattle, TheGuestReadsTheKingsLetterTooAndBothHaveWon) {
    Open();
    Join(guest);
    Reach(host, AreInRoom(2));
    Begin({&host, &guest});
    host.Do("create Special_RockMan_SendLetter 20 20 Default_BadGuy\nwait 1\nhit 20 20 99999 Default_GoodGuy");
    for (LiveProgram* program : {&guest, &host}) program->Do("until 60 tree TutorialLetter/Core/OkBtn\ntap OkBtn 3");
    for (LiveProgram* program : {&host, &guest}) {
        Reach(*program, [](const Json& now) { return now.value("result", "") == "won"; });
        program->Do("until 20 tree Result/Core/BtnGroup/Btn_Exit");
        EXPECT_TRUE(program->State().is_object()) << program->Complaints();
    }
}

}  // namespace
}  // namespace fg
