/*
 * The tests play every part of joining a LAN game within one process: the engine's own Net session
 * is host or guest, and bare NetSession objects stand for the other machines. Nothing moves by
 * itself, so a test waits through Until, which lets the peers receive, runs one engine frame and
 * lets the peers send. Stand writes the host's scene straight into SceneFlowState, and Guest::Ask
 * turns the host's answer to a join request into a word. The first tests ask the host who may come
 * in; the later ones drive the joining player's dialogs, the room player and the LAN search.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <thread>

#include "app/Game.h"
#include "core/scene/GameFacade.h"
#include "engine/TempFolder.h"
#include "engine/app/Engine.h"
#include "engine/net/Net.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "engine/os/System.h"
#include "engine/ui/text/Text.h"
#include "lobby/JoinGameServerHandler.h"
#include "lobby/JoinHostFlow.h"
#include "lobby/LanDiscoveryList.h"
#include "lobby/LanRoomPlayerList.h"
#include "lobby/Mono_LanGameRoom_Player.h"
#include "services/maps/MapProjectRecord.h"
#include "world/influence/InfluenceManager.h"

namespace fg {
namespace {

// Only the port that is asked for. Guests and flows connect to the one that Net::Get().Port() or
// OpenToOthers reports.
constexpr uint16_t kPort = 47300;
const std::string kTitle = "join " + std::to_string(getpid());  // other tests on this machine have games of their own
// Each bare session below gets this string. With the process id in it, it differs from that of a
// test process running alongside.
const std::string kProtocol = kTitle + " " + GameVersion();

/// The whole game, and other peers in the same process.
struct Joining : testing::Test {
    /// Runs until that is so, or for so many frames.
    template <class Condition>
    bool Until(Condition isSo, int frames = 10'000) {
        // The condition is asked before each frame, so one that already holds costs no frame. The
        // default of 10'000 frames is 100 s of game time and, with 2 ms of sleep in each, at least
        // 20 s of real time.
        for (; !isSo() && frames > 0; --frames) {
            for (NetSession* peer : peers) peer->Receive();
            engine.RunFrame(0.01f);
            for (NetSession* peer : peers) peer->Send();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        // Asked once more, since the last frame may have brought it about.
        return isSo();
    }
    // The condition never holds, so all frames are used up: Run(100) is one second of game time.
    void Run(int frames) {
        Until([] { return false; }, frames);
    }
    // Loads no scene, but only sets what the join check reads: the scene, whether it is ready, and
    // what it was entered with. NONE is the one scene that counts as not ready, as if the host
    // were between two scenes.
    void Stand(SceneId scene, std::vector<PlayerVo> players = {}) {
        auto map = std::make_shared<MapProjectRecord>();
        map->desc.set_name("Green Valley");
        SceneFlowState& flow = SceneFlowState::Get();
        flow.scene = scene;
        flow.isSceneReady = scene != SceneId::NONE;
        flow.enterArgs = {.mapProject = std::move(map),
                          .previewImage = "picture",
                          .authorName = "Anna",
                          .players = std::move(players)};
        // A running game also needs its network side. The tests that come here have started the
        // host before.
        if (scene != SceneId::RUNTIME) return;
        Net::Get().SetReady();
        Net::Get().Spawn(*Instantiate("NetSync_GamePlay_GlobalData"));  // knows who plays
    }

    // The order matters: the engine is given the folder's path, so the folder is made first and
    // removed last, after the game and the engine have gone.
    TempFolder data;
    Engine engine{{.title = kTitle, .isHeadless = true, .dataFolder = data.path, .language = "en", .isFast = true}};
    Game game;
    // Not owned. A Guest takes itself out again; a session that a test puts in must live until the
    // test's last Until.
    std::vector<NetSession*> peers;
};

/// Somebody else's program, as far as the host can see it.
struct Guest {
    // The host must be open by now, because its port is read here. The session joins the peers
    // before it connects, as Until moves only those, and its handler is there before any answer
    // can come.
    explicit Guest(Joining& joining) : test(joining) {
        test.peers.push_back(&session);
        session.HandleOnClient<LanJoinCheck::Answer>(&owner,
                                                     [this](const LanJoinCheck::Answer& said) { answer = said; });
        session.StartClient("127.0.0.1", Net::Get().Port());
        test.Until([&] { return session.IsConnected(); });
    }
    // Otherwise the next Until would call a session that no longer exists.
    ~Guest() { std::erase(test.peers, &session); }
    /// "yes", "no" or "later".
    std::string Ask(const std::string& seatKey, const std::string& playerId = "") {
        // Without this an earlier answer would end the wait at once. The new one stays in the
        // field after the call, so tests can look at its other parts.
        answer.reset();
        session.SendToServer(NetMsg_JoinCheck_ClientRequest{playerId, seatKey});
        if (!test.Until([&] { return answer.has_value(); })) return "nothing";
        // An answer that isn't valid means "later", whatever it says about joining.
        return !answer->isValid ? "later" : answer->isCanJoin ? "yes" : "no";
    }

    Joining& test;
    NetSession session{{.protocol = kProtocol}};
    Trackable owner;
    std::optional<LanJoinCheck::Answer> answer;
};

// One host goes through a room, a running game, the editor and no scene at all, and the same
// guests ask in each. A seat belongs to a key: who has the key gets the same player id again, and
// nobody else gets in with that id alone.
TEST_F(Joining, AHostLetsEverybodyInOnceWhoMayCome) {
    AccountStore::Get().SetAccountId("player-host");
    Net::Get().StartHost();
    ASSERT_TRUE(Net::Get().OpenToOthers(kPort));
    Stand(SceneId::LAN_GAME_ROOM);
    Guest anna(*this), bert(*this);
    // An overlong key is refused, but the connection isn't lost: the same guest gets in with a
    // proper one below.
    EXPECT_EQ(anna.Ask(std::string(100, 'x')), "no");
    EXPECT_EQ(anna.Ask(""), "later") << "she learns first whose key is wanted";
    EXPECT_EQ(anna.Ask("anna"), "yes");
    const std::string annasId = anna.answer->playerUID;
    EXPECT_EQ(anna.answer->mapAuthorName, "Anna");
    EXPECT_NE(anna.answer->mapDescProto_Bytes, "");
    EXPECT_EQ(anna.answer->mapPreviewJPG_Bytes, "picture");
    EXPECT_EQ(anna.Ask("anna"), "yes") << "asks again";
    EXPECT_EQ(anna.Ask("carl"), "no") << "another player on the same connection";
    EXPECT_EQ(bert.Ask("anna"), "no") << "a second one with the same key";
    EXPECT_EQ(bert.answer->mapDescProto_Bytes, "");
    EXPECT_EQ(bert.Ask("bert", annasId), "yes");
    EXPECT_NE(bert.answer->playerUID, annasId) << "whatever he calls himself";

    anna.session.Stop();
    // The host and Bert are left. The host learns of the parting only while frames run, and until
    // then Anna's key would still be in use.
    ASSERT_TRUE(Until([] { return Net::Get().Connections().size() == 2; }));
    Guest back(*this);
    EXPECT_EQ(back.Ask("anna"), "yes") << "the first one has gone";
    EXPECT_EQ(back.answer->playerUID, annasId);

    // From here on only these four belong to the game. Anna and Dora have keys, Emil has none.
    Stand(SceneId::RUNTIME, {{.uid = "player-host"},
                             {.uid = annasId, .seatKey = "anna"},
                             {.uid = "dora", .seatKey = "dora's"},
                             {.uid = "emil"}});
    EXPECT_EQ(back.Ask("anna"), "yes");
    EXPECT_EQ(back.answer->mapPreviewJPG_Bytes, "") << "only the room shows it, and slow lines take seconds";
    EXPECT_EQ(bert.Ask("bert"), "no") << "doesn't belong to the game";
    // The host is there and so is Anna, through the guest who came back, which leaves two of the
    // four.
    EXPECT_EQ(LanJoinCheck::Get().MissingPlayers(), (std::vector<std::string>{"dora", "emil"}));
    Guest other(*this);
    // Dora's record has a key, so her id with the key "carl" isn't enough. Emil's has none, so
    // further down his id is.
    EXPECT_EQ(other.Ask("carl", "dora"), "no") << "knows her id, as all who played with her";
    EXPECT_EQ(other.Ask("carl", "player-host"), "no");
    EXPECT_EQ(other.Ask("dora's"), "yes");
    EXPECT_EQ(other.answer->playerUID, "dora");
    Guest old(*this);
    EXPECT_EQ(old.Ask("emil's", "emil"), "yes") << "the game was saved when there were no keys";
    Stand(SceneId::EGM_WORKSPACE);
    // The editor is a clear no, while a scene that isn't ready yet only puts him off.
    EXPECT_EQ(bert.Ask("anna"), "no");
    Stand(SceneId::NONE);
    EXPECT_EQ(bert.Ask("anna"), "later");
}

// A request to join the room makes a player only for a connection that was let in, and only once.
TEST_F(Joining, ARoomHasOnePlayerForEachWhoWasLetIn) {
    Net::Get().StartHost();
    ASSERT_TRUE(Net::Get().OpenToOthers(kPort));
    Stand(SceneId::LAN_GAME_ROOM);
    JoinGameServerHandler handler;
    Guest stranger(*this), anna(*this);
    LogCapture log;
    EXPECT_EQ(anna.Ask("anna"), "yes");
    // The stranger never asked for a seat with a key. Anna is let in and sends her request twice;
    // the second one leads to the log line looked for below.
    for (Guest* guest : {&stranger, &anna, &anna}) {
        guest->session.SendToServer(NetMsg_LanGameRoom_ClientRequest_JoinGame{});
        // An empty key takes no seat, so this question changes nothing and serves only to wait.
        guest->Ask("");  // it has arrived when this is answered
    }
    const auto& connections = Net::Get().Connections();
    ASSERT_EQ(connections.size(), 2u) << "the stranger counts for nothing";
    EXPECT_TRUE(connections[1]->Player());
    EXPECT_TRUE(log.Has("already"));
}

// Anna has been let in but has no player in the room yet. The start must wait for her, and must
// work again once she has gone.
TEST_F(Joining, AGameWaitsForWhoeverIsJustComingIntoTheRoom) {
    Net::Get().StartHost();
    ASSERT_TRUE(Net::Get().OpenToOthers(kPort));
    Stand(SceneId::LAN_GAME_ROOM);
    Net::Get().SetReady();
    GameFacade::Create<LanRoomPlayerList>();
    // The host needs a side to join and has to be ready, so that Anna is the only thing left that
    // can hold up the start.
    GameFacade::Create<InfluenceManager>(Net::Get()).CreateInfluence("Red")->isPlayerCanJoin = true;
    Net::Get().Spawn(*Instantiate("NetSync_LanGameRoom_GlobalData"));
    Node& node = *Instantiate("NetSync_LanGameRoom_Player");
    // No handler makes players in this test, so the host's own connection, the first in the list,
    // gets one by hand.
    Net::Get().SetPlayer(*Net::Get().Connections()[0], node);
    auto& host = *node.Get<Mono_LanGameRoom_Player>();
    host.Switch_Influence("Red");
    host.Switch_IsReady();

    Guest anna(*this);
    EXPECT_EQ(anna.Ask("anna"), "yes");
    host.CallToStart();
    Run(1);
    EXPECT_FALSE(SceneFlowState::Get().isSwitching);
    anna.session.Stop();
    ASSERT_TRUE(Until([] { return Net::Get().Connections().size() == 1; }));
    host.CallToStart();
    Run(1);
    EXPECT_TRUE(SceneFlowState::Get().isSwitching);
}

// Each attempt to join fails at a different step. Each time the player must be told, the client
// must have stopped, and the caller must hear of it once, after the message is closed.
TEST_F(Joining, WhatLeadsNowhereIsSaidAndEnded) {
    NetSession host({.protocol = kProtocol});
    host.StartHost();
    const std::optional<uint16_t> port = host.OpenToOthers(kPort);
    ASSERT_TRUE(port);
    LanJoinCheck::Answer answer{.isValid = true, .nowSceneType = SceneId::RUNTIME};
    Trackable owner;
    // The handler holds the answer by reference, so what the loop below writes into it is what the
    // next guest gets.
    host.HandleOnServer<NetMsg_JoinCheck_ClientRequest>(
        &owner, [&](NetConnection& guest, const NetMsg_JoinCheck_ClientRequest&) { host.SendTo(guest, answer); });
    peers = {&host};

    struct Case {
        uint16_t port;
        const char* text;
        std::string map = {};
    };
    // Nobody listens at the first port. The second case is refused by the host. The third is let
    // in, as its map isn't empty, and fails only when those bytes are read as a map.
    const Case cases[] = {
        {1, "127.0.0.1:1 doesn't answer"}, {*port, "can't let you in"}, {*port, "can't let you in", "this is no map"}};
    LogCapture log;
    for (const Case& one : cases) {
        SCOPED_TRACE(one.text);
        answer.isCanJoin = !one.map.empty();
        answer.mapDescProto_Bytes = one.map;
        int fails = 0;
        JoinHostFlow::Run({.isFound = true, .host = "127.0.0.1", .port = one.port}, {&owner, [&] { ++fails; }});
        ASSERT_TRUE(Until([] { return Scenes::Get().Find("Message/Core/MsgTF") != nullptr; }));
        // A reference into the dialog's text, so it is used before the dialog closes.
        const std::string& said = Scenes::Get().Find("Message/Core/MsgTF")->Get<Text>()->GetText();
        EXPECT_NE(said.find(one.text), std::string::npos) << said;
        EXPECT_FALSE(Net::Get().IsClient()) << "the attempt goes on";
        EXPECT_EQ(fails, 0) << "before the player has read it";
        Run(100);
        FGDialogManager::Get().GoBack();
        EXPECT_TRUE(Until([] { return !FGDialogManager::Get().HasOpenDialog(); })) << "something else stayed open";
        EXPECT_EQ(fails, 1);
    }
}

TEST_F(Joining, WhoDoesNotWantToWaitCanCancel) {
    NetSession host({.protocol = kProtocol});
    host.StartHost();
    const std::optional<uint16_t> port = host.OpenToOthers(kPort);  // but it never answers
    ASSERT_TRUE(port);
    peers = {&host};
    Trackable owner;
    int ends = 0;
    const Callback<> onEnd(&owner, [&] { ++ends; });
    // One second passes first, which shows that the dialog stays open by itself. Then it is left
    // as the player would leave it.
    const auto cancel = [&] {
        Run(100);
        EXPECT_TRUE(FGDialogManager::Get().HasOpenDialog());
        FGDialogManager::Get().GoBack();
        EXPECT_TRUE(Until([] { return !FGDialogManager::Get().HasOpenDialog(); }));
    };
    JoinHostFlow::Run({.isFound = true, .host = "127.0.0.1", .port = *port}, onEnd);
    cancel();
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(Net::Get().IsClient());
    // The search for games shares the callback, so the count goes from 1 to 2.
    LanDiscoveryList::Begin({}, onEnd);
    cancel();
    EXPECT_EQ(ends, 2);
}

// The account holds things that the game doesn't know or allow. They must be gone from the
// PlayerVo with which the player enters the game.
TEST_F(Joining, OnlyWhatTheGameKnowsComesIntoIt) {
    Net::Get().StartHost();
    Net::Get().SetReady();
    GameFacade::Create<LanRoomPlayerList>();
    GameFacade::Create<InfluenceManager>(Net::Get()).CreateInfluence("Red")->isPlayerCanJoin = true;
    AccountStore& account = AccountStore::Get();
    account.SetNickName(std::string(1000, 'x'));
    account.SetHeroMetaId("Hero_Nobody");
    // Eight towers: the first two are dropped, and of the six equal ones five remain, as the last
    // check shows. Duplicates are allowed.
    account.SetTowerChoice({"Tower_Of_Babel", "Tower_Archer_Lv3", "Tower_Ice_Lv1", "Tower_Ice_Lv1", "Tower_Ice_Lv1",
                            "Tower_Ice_Lv1", "Tower_Ice_Lv1", "Tower_Ice_Lv1"});
    Node& node = *Instantiate("NetSync_LanGameRoom_Player");
    Net::Get().SetPlayer(*Net::Get().Connections()[0], node);
    auto& player = *node.Get<Mono_LanGameRoom_Player>();

    // There is no such side, so the choice stays empty, and without a side the player can't become
    // ready.
    player.Switch_Influence("Blue");
    player.Switch_IsReady();
    EXPECT_FALSE(player.IsReadyForStartGame());
    EXPECT_EQ(player.ChoiceInfluence(), "");
    player.Switch_Influence("Red");
    player.Switch_IsReady();
    EXPECT_TRUE(player.IsReadyForStartGame());
    const PlayerVo inGame = player.ToPlayer();
    EXPECT_EQ(inGame.influenceID, "Red");
    EXPECT_LT(inGame.nickName.size(), 200u);
    EXPECT_EQ(inGame.heroMetaID, "");
    EXPECT_EQ(inGame.carryTowerArray, std::vector<std::string>(5, "Tower_Ice_Lv1"));
}

TEST_F(Joining, OnlyGamesThatOneCanJoinAreFound) {
    AccountStore::Get().SetAccountId("player-host");
    Net::Get().StartHost();
    ASSERT_TRUE(Net::Get().OpenToOthers(kPort));
    NetSession searcher({.protocol = kProtocol});
    peers = {&searcher};
    std::vector<LanHostInfo> found;
    Trackable owner;
    searcher.Lan().onFound.Add(&owner, [&](const LanHost& host) { found.push_back(LanHostInfo::FromAnswer(host)); });
    // Ends with the first answer. Where none is expected all frames are used up, so that search
    // gets 500 instead of 10'000.
    const auto search = [&](int frames) {
        found.clear();
        searcher.Lan().Search();
        Until([&] { return !found.empty(); }, frames);
    };

    Stand(SceneId::LAN_GAME_ROOM);
    search(10'000);
    ASSERT_EQ(found.size(), 1u);
    EXPECT_TRUE(found[0].isFound);
    EXPECT_EQ(found[0].port, Net::Get().Port());

    Stand(SceneId::RUNTIME, {{.uid = "player-host"}});
    // Answers to the first search that are still under way come in now and are cleared when the
    // next one begins.
    Run(100);
    search(500);
    EXPECT_EQ(found.size(), 0u) << "nobody is missing";

    Stand(SceneId::RUNTIME, {{.uid = "player-host"}, {.uid = "anna"}});
    search(10'000);
    EXPECT_EQ(found.size(), 1u);

    // A running game advertises whom it waits for. The same answer is a find for Anna and none for
    // Bert, since FromAnswer goes by the account of this machine.
    const LanHost answer{.address = "10.0.0.1", .port = 7777, .info = LanHostInfo::Advertisement({"player-anna"})};
    AccountStore::Get().SetAccountId("player-anna");
    EXPECT_TRUE(LanHostInfo::FromAnswer(answer).isFound);
    AccountStore::Get().SetAccountId("player-bert");
    EXPECT_FALSE(LanHostInfo::FromAnswer(answer).isFound) << "the game goes on without him";
    EXPECT_FALSE(LanHostInfo::FromAnswer({.address = "10.0.0.1", .port = 7777, .info = "?"}).isFound);
}

}  // namespace
}  // namespace fg
