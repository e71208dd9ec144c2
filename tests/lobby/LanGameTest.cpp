/*
 * Whole games among friends, played by separate programs that are tapped and typed at like the
 * real thing. Most tests open a room on the host, let the guest join by the noted port, begin, and
 * then wait with Reach until both programs report the same outcome. Where a map must be different,
 * its save is unpacked, changed and packed again between two calls of Open: the first installs the
 * map, the next one reads the change. Other tests give the map a script of their own.
 */
#include <gtest/gtest.h>

#include "core/Common.h"
#include "data/schema/MessageIO.h"
#include "engine/TempFolder.h"
#include "engine/files/Disk.h"
#include "engine/files/Zip.h"
#include "lobby/LanGame.h"
#include "proto_game_core.pb.h"
#include "support/ScriptedAssets.h"

namespace fg {
namespace {

// Both ways into the room are gone through by taps, creating on one side and typing an address on
// the other.
TEST_F(LanGame, TapsAloneLeadIntoAGameWithFriends) {
    Open();  // installs the map
    host.Do(
        "enter lobby\ntap Group_Create/Btn 30\ntap Message/Core/OkBtn 30\n"
        "tap \"First island\" 30\ntap GroupBtn/Btn_Start 30");
    // This is a new room, so its port is read again.
    port = Reach(host, AreInRoom(1))["network"]["port"];
    guest.Do(
        "enter lobby\ntap Group_Join/Btn 30\ntap Type_Manual 30\ntap JoinMethod/Core/Btn_Ok 30\n"
        "tap Core/InputTF_IP 30\ntype \"127.0.0.1:" +
        std::to_string(port) + "\"\nkey Return\ntap Confirm/Core/OkBtn 30");
    const Json room = Reach(guest, AreInRoom(2))["room"];
    // The dump keeps the quotation marks, hence the doubled ones in the middle.
    EXPECT_EQ(room[0]["name"].dump() + room[1]["name"].dump(), "\"Player 1\"\"Player 2\"");
    EXPECT_EQ(room[1]["towers"].size(), 5u);
    Begin({&host, &guest});

    // Of two walls one is removed again, so one is expected below. The two knights are the heroes
    // of the two players. The guest must see exactly these objects, no more and no less.
    host.Do("create House_Lv1 24 26\ncreate Wall_Lv1 28 22\ncreate Wall_Lv1 29 22\nremove 28 22");
    const Json built = {{"Hero_Knight", 2}, {"Homebase_Defence_Lv1", 1}, {"House_Lv1", 1}, {"Wall_Lv1", 1}};
    const Json game = Reach(
        guest, [&](const Json& now) { return IsPlaying(now) && now["objects"]["Default_GoodGuy"] == built; })["game"];
    EXPECT_EQ(game["players"], host.State()["game"]["players"]);
    EXPECT_GT(game["time"], 0);
    EXPECT_GE(game["gold"], 500);

    host.Do("enter lobby");
    guest.Do("until 30 tree \"The host has left\"\nkey Escape");
    Reach(guest, [](const Json& now) { return IsIn(now, "LanGameLobby"); });
}

/// And looks at what could be loaded.
constexpr const char* kSave = R"(
    tap BtnGroup/Btn_Save 30
    until 30 tree Saved
    tap TopRightBar/Btn_Setting 30
    tap GameMenu/Core/Group/Btn_Load 30
    until 30 tree Special_GUID_QuickSave_Runtime
)";
// Goes on where kSave ends, with the list of saves open.
constexpr const char* kLoad = R"(
    tap Special_GUID_QuickSave_Runtime/Btn_Load 30
    tap Confirm/Core/OkBtn 30
    wait 3
)";

// The guest leaves and comes back four times: into the running game, after a save, after the host
// has loaded it, and after the host has left and loaded from the map's page. A stranger is turned
// away.
TEST_F(LanGame, OnlyWhoBelongsToAGameCanComeBackAlsoWhenItWasSaved) {
    Open();
    Join(guest);
    Reach(guest, AreInRoom(2));
    Begin({&host, &guest});
    host.Do("create House_Lv1 24 26\ncreate Wall_Lv1 28 22");
    // The house was built before he first left, so seeing it means that he has the host's world
    // and not a fresh one.
    const auto isBack = [](const Json& now) {
        return IsPlaying(now) && now["game"]["players"].size() == 2 &&
               now["objects"]["Default_GoodGuy"].contains("House_Lv1");
    };
    guest.Do("enter lobby");
    // The host must have noticed that he left, or his seat would still be taken when he asks for
    // it.
    Reach(host, [](const Json& now) { return now["network"]["connections"] == 1; });
    // The wall falls while the guest is away, and he must still be offered to rebuild it.
    host.Do("hit 28 22 9999");
    Join(guest);
    Reach(guest, isBack);
    guest.Do("until 10 tree \"× 1\"");  // to rebuild
    LiveProgram stranger;
    Join(stranger);
    stranger.Do("until 30 tree \"can't let you in\"");
    EXPECT_TRUE(stranger.State().is_object()) << stranger.Complaints();

    guest.Do("enter lobby");
    Reach(host, [](const Json& now) { return now["network"]["connections"] == 1; });
    host.Do(kSave);
    EXPECT_TRUE(IsPlaying(host.State())) << host.Complaints();
    Join(guest);
    Reach(guest, isBack);
    host.Do(kLoad);
    guest.Do("until 30 tree \"The host has left\"\ntap Message/Core/OkBtn 30");
    Reach(guest, [](const Json& now) { return IsIn(now, "LanGameLobby"); });
    // Loading has sent the guest away, but the port stays the same, so Join needs no new one.
    EXPECT_EQ(Reach(host, isBack)["network"]["port"], port);
    Join(guest);
    Reach(guest, isBack);

    // The host leaves the game for good and finds it again under the save that leaving made. This
    // room is opened anew, so its port is read afterwards.
    host.Do(
        "wait 20\ntap TopRightBar/Btn_Setting 30\ntap GameMenu/Core/Group/Btn_Exit 30\ntap Confirm/Core/OkBtn 30\n"
        "tap Result/Core/BtnGroup/Btn_Exit 30\ntap Group_Create/Btn 30\ntap Message/Core/OkBtn 30\n"
        "tap \"First island\" 30\ntap GroupBtn/Btn_Load 30\n"
        "tap WhenYouLeftWithFriends/Btn_Load 30\ntap Confirm/Core/OkBtn 30");
    port = Reach(host, isBack)["network"]["port"];
    guest.Do("enter lobby");
    Join(guest);
    Reach(guest, isBack);
}

// A second Open replaces the room the guest is in. He lands in the lobby and has to join by the
// port just noted.
TEST_F(LanGame, WhoCameWhileTheHostUpdatedTheMapComesAnew) {
    Open();
    Join(guest);
    Reach(guest, AreInRoom(2));
    Open();  // as the update does
    Reach(guest, [](const Json& now) { return IsIn(now, "LanGameLobby"); });
    Join(guest);
    Reach(host, AreInRoom(2));
}

// The host hasn't been told that the guest is gone, and must still give the seat to the program
// that now asks for it.
TEST_F(LanGame, WhoStartsAnewBecauseNothingComesAnyMoreIsLetInAtOnce) {
    Open();
    Join(guest);
    Reach(guest, AreInRoom(2));
    Begin({&host, &guest});
    const TempFolder folder;
    // With the guest's data the new program is the same player to the host. The folder is declared
    // before that program, so it outlasts it.
    std::filesystem::copy(guest.DataFolder(), folder.path / "data", std::filesystem::copy_options::recursive);
    guest.Freeze();  // for good: it would come back by itself and have its seat again
    LiveProgram again(folder.path / "data");
    again.Do("wait 4");
    Join(again);
    Reach(again, IsPlaying);
}

/// In a map's save.
template <class Message, class Change>
void Edit(const std::filesystem::path& map, const char* part, Change change) {
    // The map must be installed already, and whoever plays it must open it after this. A failed
    // ASSERT leaves only this function, not the test that called it.
    const std::filesystem::path save = map / "Mod/Save/EGM/Special_GUID_QuickSave_EGM.save";
    TempFolder folder;
    const std::filesystem::path content = folder.path / "content", file = content / "Init" / part;
    ASSERT_TRUE(UnpackZipFile(save, content));
    Message message;
    ASSERT_TRUE(ReadMessage(ReadWholeFile(file).value_or(""), message, part));
    change(message);
    WriteWholeFile(file, WriteMessage(message), Safety::Scratch);
    // The old save goes before the new one is packed in its place.
    std::filesystem::remove(save);
    ASSERT_TRUE(PackZip(content, save));
}

/// Lets players join the goblins too.
void OpenAllSides(const std::filesystem::path& map) {
    Edit<Proto_Influence_SaveData>(map, "Influence.init", [](Proto_Influence_SaveData& sides) {
        for (Proto_Influence_Each& side : *sides.mutable_influencelist()) side.set_isplayercanjoin(true);
    });
}

void GiveGoblinsACastle(const std::filesystem::path& map) {
    Edit<Proto_OSO_SaveData>(map, "OSO.init", [](Proto_OSO_SaveData& objects) {
        // The new castle is a copy of the first object, so the map must have one already. Place,
        // side and both ids are then set anew.
        Proto_OSO_SaveData_EachObject& castle = *objects.add_osolist();
        castle = objects.osolist(0);
        castle.set_posx(18);
        castle.set_posz(22);
        castle.set_teamid("Default_BadGuy");
        castle.set_instanceid("their castle");
        // The counter is raised first and the castle takes its new value, so the next object the
        // game makes doesn't get the same id.
        objects.set_genuniqueid(objects.genuniqueid() + 1);
        castle.set_uniqueid(objects.genuniqueid());
    });
}

/// They are the player's friends. Raiders are against both.
void ReconcileGoblins(const std::filesystem::path& map) {
    constexpr int kAlly = 1, kHostile = 2;
    Edit<Proto_Influence_SaveData>(map, "Influence.init", [](Proto_Influence_SaveData& sides) {
        // A copy of the second side, taken before the loop changes that one. It is added only
        // after the loop, which therefore doesn't make the raiders their own enemies.
        Proto_Influence_Each raiders = sides.influencelist(1);
        const auto makeEnemies = [](Proto_Influence_Each& side, const std::string& other) {
            Proto_Influence_RelationInfo& relation = *side.add_v1_relationlist();
            relation.set_shiliid(other);
            relation.set_status(kHostile);
        };
        raiders.set_id("Raiders");
        raiders.set_isplayercanjoin(false);
        makeEnemies(raiders, "Default_BadGuy");
        for (Proto_Influence_Each& side : *sides.mutable_influencelist()) {
            side.set_alignment(0);
            // The first relation of each side is the one to the other side, and it becomes
            // friendly. The raiders come as a second one.
            side.mutable_v1_relationlist(0)->set_status(kAlly);
            makeEnemies(side, "Raiders");
        }
        *sides.add_influencelist() = raiders;
    });
}

// The host's state is watched for each choice of the guest, as only that shows that the choice has
// arrived.
TEST_F(LanGame, FriendsChooseTheirSidesAndLeaveWithTheHost) {
    Open();  // installs the map
    // The room reads the map when it opens, so after the change it is opened once more.
    OpenAllSides(host.DataFolder() / "SingleMap/Map" / kMap);
    Open();
    Join(guest);
    Reach(guest, AreInRoom(2));
    const auto isOn = [](const std::string& side) {
        return [side](const Json& now) { return AreInRoom(2)(now) && now["room"][1]["faction"] == side; };
    };
    guest.Do("tap Default_GoodGuy/Right/Btn_Join 30");
    Reach(host, isOn("Default_GoodGuy"));
    guest.Do("tap Default_BadGuy/Right/Btn_Join 30");
    Reach(host, isOn("Default_BadGuy"));
    // Who is ready can't leave his side: he is told so, and the side stays. Below, he takes back
    // that he is ready, and then it works.
    guest.Do("tap Btn_Ready 30\ntap Default_BadGuy/Right/Btn_Leave 30\nuntil 5 tree \"You are ready\"");
    Reach(host, isOn("Default_BadGuy"));
    guest.Do("tap Btn_NotReady 30\ntap Default_BadGuy/Right/Btn_Leave 30");
    Reach(host, isOn(""));

    host.Do("enter lobby");
    EXPECT_EQ(Reach(guest, [](const Json& now) { return IsIn(now, "LanGameLobby"); })["network"]["role"], "none");
    guest.Do("until 30 tree \"The host has left\"");
    EXPECT_TRUE(guest.State().is_object()) << guest.Complaints();
}

// A state has no result while the game is undecided, so a missing one is read as empty.
bool HasLost(const Json& state) {
    return state.is_object() && state.value("result", "") == "lost";
}

// The host fells the goblins' castle and plays on without end. After saving and loading, the guest
// must still have lost and the host must have no result.
TEST_F(LanGame, WhoHasWonADuelGoesOnEndlesslyAlsoWhenThatWasSaved) {
    Open();  // installs the map
    const std::filesystem::path map = host.DataFolder() / "SingleMap/Map" / kMap;
    OpenAllSides(map);
    GiveGoblinsACastle(map);
    BeginOnTwoSides();
    // The blow lands where GiveGoblinsACastle has put the castle.
    host.Do("hit 18 22 99999\nuntil 30 tree Btn_Endless\ntap BtnGroup/Btn_Endless 30\nuntil 10 tree AnA_Group");
    Reach(guest, HasLost);
    guest.Do("enter lobby");
    Reach(host, [](const Json& now) { return now["network"]["connections"] == 1; });
    // This picture lies over the game and is closed before kSave begins to tap.
    host.Do("until 10 tree ImageOk\ntap ImageOk/Core/CloseBtn 5");
    host.Do(kSave);
    host.Do(kLoad);
    Reach(host, IsPlaying);
    Join(guest);
    Reach(guest, HasLost);
    guest.Do("until 10 tree Defeat");
    EXPECT_TRUE(guest.State().is_object()) << guest.Complaints();
    EXPECT_FALSE(host.State().contains("result"));
}

/// Host and guest, each with a side and a castle of their own.
struct AlliesInLanGame : ScriptedAssets, LanGame {
    // The script is in place before SetUp opens the map. The raiders' wave has such a long alert
    // that within a test it comes only when it is called.
    AlliesInLanGame() {
        Script(kMap, R"(
            function Init()
                CMD("UnitInfluence", "Raiders")
                CMD("UnitStartPos", "Pos", 36, 26)
                CMD("Wait_Alert", 6000, "Ground", false)
                CMD("SendUnit", "Goblin_Skinny", 1)
            end
        )");
    }
    // The three changes lie between the first Open, which installs the map, and BeginOnTwoSides,
    // which opens it again and so plays it with them.
    void SetUp() override {
        Open();  // installs the map
        const std::filesystem::path map = host.DataFolder() / "SingleMap/Map" / kMap;
        OpenAllSides(map);
        GiveGoblinsACastle(map);
        ReconcileGoblins(map);
        BeginOnTwoSides();
    }
};

// The host's own castle falls. When he wants to leave he is warned that this ends the game for his
// friend, and cancels, so both programs go on.
TEST_F(AlliesInLanGame, AHostWhoHasLostMayStayWhileTheOthersPlayOn) {
    host.Do(
        "hit 29 31 99999\nuntil 30 tree Result/Core/BtnGroup/Btn_Exit\ntap Result/Core/BtnGroup/Btn_Exit 5\n"
        "until 5 tree \"ends for your friends\"\ntap Confirm/Core/CancelBtn 5");
    EXPECT_TRUE(HasLost(host.State())) << host.Complaints();
    EXPECT_TRUE(IsPlaying(guest.State())) << guest.Complaints();
}

TEST_F(AlliesInLanGame, AWaveAgainstBothIsCalledByBothOrByWhoIsLeft) {
    // Counts the sides that are still told of the wave: two at first, one after the host has
    // called it. The guest then leaves instead of calling, and the wave must come all the same.
    const auto areTold = [](size_t waves) {
        return [waves](const Json& now) { return now["waves"]["told"].size() == waves; };
    };
    Reach(host, areTold(2));
    host.Do("tap WaveAlert/Wrap 10\nuntil 10 tree \"other sides have called\"");
    Reach(host, areTold(1));
    guest.Do("until 10 tree \"Another side has called\"\nenter lobby");
    // Without raiders the default is a null value, which contains nothing, so the wait simply goes
    // on.
    Reach(host, [](const Json& now) { return now["objects"].value("Raiders", Json()).contains("Goblin_Skinny"); });
}

// The guest's castle falls first, then his hero, who must come back although there is no castle
// left to come back to.
TEST_F(AlliesInLanGame, WhoseCastleHasFallenComesBackWhereHeHadBegun) {
    host.Do("hit 18 22 99999");
    const Json begun = Reach(guest, HasLost)["hero"]["at"];
    // The position is rounded down to whole numbers, as in the other hits.
    host.Do(fmt::format("hit {} {} 99999", std::floor(begun[0].get<double>()), std::floor(begun[1].get<double>())));
    Reach(guest, [](const Json& now) { return now["hero"]["dead"] == true; });
    // A position in the state is taken as the sign that he is back. It may be up to 2 away from
    // where he began.
    const Json back = Reach(guest, [](const Json& now) { return now["hero"].contains("at"); })["hero"]["at"];
    EXPECT_NEAR(back[0], begun[0], 2);
    EXPECT_NEAR(back[1], begun[1], 2);
    EXPECT_EQ(host.Complaints(), "") << "the map is as it should be";
}

// Both programs spend at the same time, and the gold they share must never be spent twice.
TEST_F(LanGame, BothBuildFromOnePurse) {
    Open();
    Join(guest);
    Reach(host, AreInRoom(2));
    Begin({&host, &guest});
    const auto gold = [](const Json& state) { return state["stock"]["Default_GoodGuy"]["gold"].get<float>(); };
    const auto towers = [](const Json& state) {
        return state["objects"]["Default_GoodGuy"].value("Tower_Archer_Lv1", 0);
    };
    // Six wishes at once, each of which they can afford by itself
    host.Do("build Tower_Archer_Lv1 30 25\nbuild Tower_Archer_Lv1 32 25\nbuild Tower_Archer_Lv1 34 25");
    guest.Do("build Tower_Archer_Lv1 33 27\nbuild Tower_Archer_Lv1 35 27\nbuild Tower_Archer_Lv1 37 27");
    // At least four of the six are built. The number isn't fixed, so the guest is compared with
    // what the host had, and his gold with what the host has at that moment.
    const Json after = Reach(host, [&](const Json& state) { return towers(state) >= 4; });
    EXPECT_GE(gold(after), 0);
    Reach(guest,
          [&](const Json& state) { return towers(state) == towers(after) && gold(state) == gold(host.State()); });
}

TEST_F(LanGame, FriendsGoOnEndlesslyFromOnePurseToOneEnd) {
    Open();
    Join(guest);
    Reach(host, AreInRoom(2));
    Begin({&host, &guest});
    const auto hasHonour = [](int honour) {
        return [honour](const Json& now) { return now.contains("endless") && now["endless"]["honor"] == honour; };
    };
    // The game is won while the question whether to leave is still open on the screen. The host
    // then has to answer it and can still go on endlessly.
    host.Do(
        "tap TopRightBar/Btn_Setting 30\ntap GameMenu/Core/Group/Btn_Exit 30\nuntil 30 tree Confirm/Core/OkBtn\nwin");
    Reach(host, [](const Json& now) { return now.value("result", "") == "won"; });
    host.Do(
        "tap Confirm/Core/OkBtn 30\nuntil 30 tree Btn_Endless\ntap BtnGroup/Btn_Endless 30\n"
        "tap ImageOk/Core/CloseBtn 30\ntap GameMenu/Core/CloseBtn 30\ngive 3000");
    Reach(guest, hasHonour(3000));
    guest.Do(
        "until 30 tree ImageOk\ntap ImageOk/Core/CloseBtn 30\nwait 1\ntap Btn_AnA_GroupLevelUp 30\n"
        "until 30 tree AnALevelUpRow/Btn_LevelUp");
    EXPECT_TRUE(guest.State().is_object());
    const std::string buy = "wait 0.35\ntap AnALevelUpRow/Btn_LevelUp\n";
    // Three purchases in one go, with only 0.35 s before each tap.
    guest.Do(buy + buy + buy);
    host.Sleep(std::chrono::seconds(2));  // each counts, though no answer comes in between
    // The three levels cost 250, 360 and 470, so 1920 is left. If one tap were lost or paid twice,
    // the sum would be another.
    constexpr int kLeft = 3000 - 250 - 360 - 470;
    Reach(host, hasHonour(kLeft));
    Reach(guest, hasHonour(kLeft));
    // They share this castle, so its fall ends the game for both, and both must see the summary.
    host.Do("hit 29 31 99999 Default_BadGuy\nuntil 30 tree ResultSummary");
    guest.Do("until 30 tree ResultSummary");
    EXPECT_TRUE(host.State().is_object()) << host.Complaints();
    EXPECT_TRUE(guest.State().is_object()) << guest.Complaints();
}

struct StoryWithFriends : ScriptedAssets, LanGame {};

// The script must not begin before the slow guest is there. He still has to get the camera and the
// units from its start.
TEST_F(StoryWithFriends, BeginsWhenAllOfThemAreThere) {
    Script(kMap, R"(
        function Init()
            CMD("SendUnit_Follow", "Default_GoodGuy", "Gunman_Lv1", 1)
            CMD("SetCamera", 20, 24, 45, 12)
        end
    )");
    Open();
    Join(guest);
    Reach(host, AreInRoom(2));
    // Not Begin, which would wait until the guest plays, while here the host has to be seen
    // waiting for him.
    Start({&host, &guest});
    Reach(host, [](const Json& state) {
        return IsPlaying(state) && state["objects"]["Default_GoodGuy"].value("Hero_Knight", 0) == 2;
    });
    host.Do("until 30 tree \"Waiting for Player 2\"");
    guest.Sleep(std::chrono::seconds(5));  // his machine is slow, and still puts the map together
    // The script sends one gunman, and with two friends in the game two are expected.
    Reach(guest, [](const Json& state) {
        return IsPlaying(state) && state["camera"]["focus"] == Json{20.0, 24.0} &&
               state["objects"]["Default_GoodGuy"].value("Gunman_Lv1", 0) == 2;
    });
}

// The goblins get no castle here, so without the script's rule the guest would have lost right
// away. Six seconds later neither of them may have a result.
TEST_F(StoryWithFriends, HasItsRulesBeforeAnybodyCanLose) {
    Script(kMap, "function Init() LowAPI.WinLose_Disable(1) end");  // who has no castle plays on
    Open();                                                         // installs the map
    OpenAllSides(host.DataFolder() / "SingleMap/Map" / kMap);
    BeginOnTwoSides();
    host.Do("wait 6");
    EXPECT_EQ(host.State().value("result", ""), "");
    EXPECT_EQ(guest.State().value("result", ""), "");
}

}  // namespace
}  // namespace fg
