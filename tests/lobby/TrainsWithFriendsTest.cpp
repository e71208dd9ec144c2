#include "lobby/LanGame.h"

namespace fg {
namespace {

struct TrainsWithFriends : LanGame {
    static bool HasTrain(const Json& now) { return IsPlaying(now) && now.contains("trains"); }
};

TEST_F(TrainsWithFriends, WhoComesInTheMiddleSeesTheSameTrainAtTheSamePlace) {
    constexpr float kFastest = 4, kLatest = 0.6f;  // tiles a second, seconds between two answers
    Open();
    Join(guest);
    Reach(host, AreInRoom(2));
    Begin({&host, &guest});
    guest.Do("enter lobby");
    Reach(host, [](const Json& now) { return now["network"]["connections"] == 1; });
    host.Do(R"(create TrainTrack_L 22 22 Default_GoodGuy 180
        create TrainTrack_I 25 22 Default_GoodGuy 90
        create TrainTrack_L 28 22 Default_GoodGuy 90
        create TrainTrack_L 28 25 Default_GoodGuy 0
        create TrainTrack_I 25 25 Default_GoodGuy 90
        create TrainTrack_L 22 25 Default_GoodGuy 270
        create Train_Hit 25 22 Default_GoodGuy 90)");
    Join(guest);
    Reach(guest, HasTrain);
    for (int i = 0; i < 5; ++i) {
        const Json here = Reach(host, HasTrain)["trains"][0], there = Reach(guest, HasTrain)["trains"][0];
        const Vec2 own(here["at"][0], here["at"][1]), seen(there["at"][0], there["at"][1]);
        EXPECT_LT(glm::distance(own, seen), kFastest * kLatest) << i;
        EXPECT_EQ(there["does"], here["does"]);
    }
    EXPECT_EQ(guest.State()["objects"]["Default_GoodGuy"]["TrainTrack_L"], 4);
    EXPECT_EQ(guest.Complaints(), "");
}

}  // namespace
}  // namespace fg
