/*
 * Drives real scene switches through the engine, with small test scenes that can work, fail or
 * hang on request. A switch is asked for, frames run until the switcher is idle, and then the
 * state tells which scene was reached and whether it is ready. A Flow holds the engine, the
 * switcher and the record of scenes entered, so each test starts from nothing. Further tests let a
 * second network session in the same thread play the host, and check where a guest goes when the
 * connection ends.
 */
#include "ui/scene/SceneSwitcher.h"

#include <gtest/gtest.h>

#include <thread>

#include "core/GameSoundManager.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "engine/TempFolder.h"
#include "engine/app/Engine.h"
#include "engine/net/Net.h"
#include "engine/objects/Scenes.h"
#include "engine/os/System.h"
#include "net/RoomDisconnectWatcher.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/scene/SceneStartError.h"
#include "ui/scene/SceneStateQuery.h"
#include "ui/scene/SceneSwitchCover.h"

namespace fg {
namespace {

/// What a scene of the test does while it starts.
enum class Start { Works, Throws, Complains, NeverEnds };

/// The real engine and the real switcher, with scenes of our own.
struct Flow {
    struct Handler : ISceneHandler {
        Handler(Flow& owner, SceneId entered) : flow(owner), scene(entered) {}
        Routine<> InitScene(SceneEnterArgs args) override {
            flow.entered.push_back(scene);
            flow.errorText = args.errorText;
            // Each scene start makes a manager, so the count shows whether the managers of earlier
            // scenes were disposed of.
            GameFacade::Create<Manager>();
            // A scene without an entry gets the first value, Works, so tests name only the scenes
            // that should fail.
            switch (flow.starts[scene]) {
                case Start::Works:
                    break;
                case Start::Throws:
                    throw std::runtime_error("broken");
                case Start::Complains:
                    throw SceneStartError("no such map");
                // It hands control back each frame, so the engine goes on running and only the
                // time limit or another request can end the start.
                case Start::NeverEnds:
                    while (true) co_await NextFrame();
            }
            co_await NextFrame();
        }
        Flow& flow;
        SceneId scene;
    };
    struct Manager {
        Manager() { ++count; }
        ~Manager() { --count; }
        static inline int count = 0;
    };

    Flow() { switcher.timeOut = 3; }
    // The managers must go while the engine and the other members still exist, and this body runs
    // before those are destroyed.
    ~Flow() { GameFacade::DisposeManagers(); }

    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += Engine::kFastFrame) engine.RunFrame(Engine::kFastFrame);
    }
    void RunUntilDone() {
        // The limit of 2000 frames turns a switch that never ends into a failed check instead of a
        // test that hangs.
        for (int frame = 0; frame < 2000 && switcher.IsBusy(); ++frame) engine.RunFrame(Engine::kFastFrame);
        Run(1);  // the gate opens
    }

    std::map<SceneId, Start> starts;
    std::vector<SceneId> entered;
    std::string errorText;

    // Stands before the engine, which gets its path as data folder.
    TempFolder data;
    Engine engine{{.title = "flow", .isHeadless = true, .dataFolder = data.path, .language = "en", .isFast = true}};
    SceneFlowState state;
    GameSoundManager sound;
    FGDialogManager dialogs;
    SceneStateQuery sceneStates;
    SceneSwitcher switcher{[this](SceneId scene) { return std::make_unique<Handler>(*this, scene); }};
};

TEST(SceneSwitcher, LeavesNothingBehindInTwentySwitches) {
    Flow flow;
    flow.switcher.GoToWelcome();
    flow.RunUntilDone();
    // Counted after the first arrival in the menu, so it is compared with the same scene later on.
    size_t roots = Scenes::Get().Roots().size();
    int ticks = 0;
    for (int round = 0; round < 10; ++round) {
        flow.switcher.GoToGamePlay({.mode = EnterMode::EGM_MAP_TEST}, true);
        flow.RunUntilDone();
        EXPECT_EQ(flow.state.scene, SceneId::RUNTIME);
        EXPECT_TRUE(flow.state.isSceneReady);
        EXPECT_TRUE(Net::Get().IsServer());
        EXPECT_EQ(Net::Get().Port(), 0) << "nobody may join before the game is opened";
        Node::Make("Left over");
        // The owner of the listener outlives all rounds, so only the switch itself can have
        // removed it. One forgotten listener would make ticks greater than 0 at the end.
        FarrowgateFacade::NOTIFY().AddListener(Notices::kUiModeChanged, &flow.switcher, [&ticks] { ++ticks; });

        flow.switcher.GoToWelcome();
        flow.RunUntilDone();
        EXPECT_EQ(flow.state.scene, SceneId::WELCOME);
        EXPECT_FALSE(Net::Get().IsClient());
    }
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kUiModeChanged);
    EXPECT_EQ(ticks, 0);
    // The one left belongs to the menu that is open now.
    EXPECT_EQ(Flow::Manager::count, 1);
    EXPECT_FALSE(Scenes::Get().Find("Left over"));
    EXPECT_LT(Scenes::Get().Roots().size(), roots + 10) << "but for a few arrows that fly behind the menu";
}

TEST(SceneSwitcher, IgnoresRequestsWhileTheOldSceneLeavesAndObeysThemWhileTheNewOneStarts) {
    Flow flow;
    flow.switcher.GoToGamePlay({.mode = EnterMode::SELF_MOD_CHALLENGE}, true);
    // Comes while the old scene is still leaving, so it is dropped and the game is the only scene
    // entered.
    flow.switcher.GoToWelcome();
    flow.RunUntilDone();
    EXPECT_EQ(flow.entered, std::vector{SceneId::RUNTIME});
    EXPECT_TRUE(Net::Get().IsServer()) << "the ignored request ended the session";

    flow.starts[SceneId::RUNTIME] = Start::NeverEnds;
    flow.switcher.GoToGamePlay({}, true);
    flow.Run(1);
    EXPECT_EQ(flow.state.scene, SceneId::RUNTIME);
    // By now the new scene has begun to start, and from here on a request is obeyed even though
    // that start never ends.
    flow.switcher.GoToWelcome();
    flow.RunUntilDone();
    EXPECT_EQ(flow.state.scene, SceneId::WELCOME);
    // Four seconds are more than the limit of 3, so a timer left from the abandoned switch would
    // have struck by now.
    flow.Run(4);
    EXPECT_EQ(flow.state.scene, SceneId::WELCOME) << "the time of the abandoned switch ran out";
    EXPECT_FALSE(Scenes::Get().Find("Gate")) << "the gate stayed shut";
}

TEST(SceneSwitcher, ShowsWhyASceneCouldNotBegin) {
    struct Case {
        Start start;
        const char* text;
    };
    // The text of a SceneStartError is meant for the player and shown as it is. Any other
    // exception gives only a code, so "broken" doesn't appear.
    for (auto [start, text] : {Case{Start::Throws, "Code: GamePlay"}, Case{Start::Complains, "no such map"},
                               Case{Start::NeverEnds, "It took too long."}}) {
        Flow flow;
        LogCapture log;
        flow.starts[SceneId::RUNTIME] = start;
        flow.switcher.GoToGamePlay({}, true);
        flow.RunUntilDone();
        EXPECT_EQ(flow.state.scene, SceneId::LOADING_ERROR);
        EXPECT_EQ(flow.errorText, text);
        EXPECT_FALSE(Scenes::Get().Find("Gate")) << text;
        flow.switcher.GoToWelcome();
        flow.RunUntilDone();
        EXPECT_TRUE(flow.state.isSceneReady);
    }
}

TEST(SceneSwitcher, BeginsASceneAlsoWhenTheDeviceHasSleptMeanwhile) {
    Flow flow;
    flow.switcher.GoToGamePlay({}, true);
    flow.Run(0.1f);
    // One frame of 1000 seconds is far more than the limit of 3, yet it must not count as a start
    // that took too long.
    flow.engine.RunFrame(1000);
    flow.RunUntilDone();
    EXPECT_EQ(flow.state.scene, SceneId::RUNTIME);
}

/// Wherever the time runs out, the player ends in a scene that can be used.
TEST(SceneSwitcher, SurvivesATimeOutAtEveryStep) {
    Flow flow;
    LogCapture log;
    for (int frames = 1; frames < 45; frames += 2) {
        // Half a frame less puts the limit between two frames, so rounding can't move it to
        // another step. With 3 frames it is 2.5 frame times.
        flow.switcher.timeOut = (static_cast<float>(frames) - 0.5f) * Engine::kFastFrame;
        flow.switcher.GoToGamePlay({}, true);
        // The short limit is for the switch just begun. The scene that follows a failure needs the
        // usual 3 seconds to start.
        flow.switcher.timeOut = 3;
        flow.RunUntilDone();
        EXPECT_TRUE(flow.state.isSceneReady) << frames;
        EXPECT_FALSE(flow.state.isSwitching) << frames;
        EXPECT_FALSE(Scenes::Get().Find("Gate")) << frames;
    }
}

TEST(SceneSwitcher, FindsAWayOutWhenTheErrorSceneIsBrokenToo) {
    Flow flow;
    LogCapture log;
    // The workspace fails, then the error scene fails as well, and the switcher has to go on to
    // the menu instead of trying the error scene again.
    flow.starts[SceneId::EGM_WORKSPACE] = flow.starts[SceneId::LOADING_ERROR] = Start::Throws;
    flow.switcher.GoToWorkspace();
    flow.RunUntilDone();
    EXPECT_EQ(flow.state.scene, SceneId::WELCOME);
    EXPECT_TRUE(flow.state.isSceneReady);
}

/// A guest's scene begins when the host's is ready, and not at all when the host has gone.
TEST(SceneSwitcher, FollowsTheHost) {
    Flow flow;
    NetSession host({.protocol = "flow " + GameVersion()});
    Trackable owner;
    bool isHostReady = false;
    // Answers a guest that asks for the state of the scene. The test decides through isHostReady
    // when the guest may begin.
    host.HandleOnServer<Msg_SceneState_ClientRequest_GetNowState>(
        &owner, [&](NetConnection& guest, const Msg_SceneState_ClientRequest_GetNowState&) {
            host.SendTo(guest, Msg_SceneState_ServerRespond_GetNowState{SceneId::LAN_GAME_ROOM, isHostReady});
        });
    // Host and guest share one thread, so each round receives for the host, runs a frame of the
    // guest and sends the replies. The short sleep gives the real connection time to deliver.
    auto until = [&](auto isSo) {
        for (int frame = 0; frame < 30'000 && !isSo(); ++frame) {
            host.Receive();
            flow.Run(Engine::kFastFrame);
            host.Send();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    };
    // The number is checked before each frame and then lowered, so run(60) makes exactly 60
    // frames.
    auto run = [&](int frames) { until([&] { return frames-- == 0; }); };
    host.StartHost();
    std::optional<uint16_t> port = host.OpenToOthers(0);
    ASSERT_TRUE(port);
    Net::Get().StartClient("127.0.0.1", *port);
    until([] { return Net::Get().IsConnected(); });
    ASSERT_TRUE(Net::Get().IsConnected());

    flow.switcher.GoToLanRoom({});
    run(400);  // longer than its own machine would have
    EXPECT_EQ(flow.entered.size(), 0u);
    isHostReady = true;
    until([&] { return !flow.switcher.IsBusy(); });
    EXPECT_EQ(flow.entered, std::vector{SceneId::LAN_GAME_ROOM});

    LogCapture log;
    isHostReady = false;
    // With false the switch waits for the host's scene instead of starting a session of its own.
    flow.switcher.GoToGamePlay({}, false);
    run(60);
    // The host leaves while the guest is still waiting, so the wait must end in the error scene.
    host.Stop();
    until([&] { return !flow.switcher.IsBusy(); });
    EXPECT_EQ(flow.state.scene, SceneId::LOADING_ERROR);
    EXPECT_TRUE(flow.errorText.starts_with("The host has left this game")) << flow.errorText;
}

TEST(SceneSwitcher, LeadsFromAGameToWhereItWasStarted) {
    const std::pair<EnterMode, SceneId> cases[] = {{EnterMode::EGM_MAP_TEST, SceneId::EGM_EDIT},
                                                   {EnterMode::LAN_GAME, SceneId::LAN_GAME_LOBBY},
                                                   {EnterMode::OFFICIAL_MAP_TD, SceneId::SINGLE_GAME_MAP},
                                                   {EnterMode::SELF_MOD_CHALLENGE, SceneId::EGM_WORKSPACE},
                                                   {EnterMode::NONE, SceneId::WELCOME}};
    // One flow goes through all cases, so each game starts from the scene where the last one
    // ended.
    Flow flow;
    for (auto [mode, scene] : cases) {
        flow.switcher.GoToGamePlay({.mode = mode}, true);
        flow.RunUntilDone();
        // No target is named here: the mode the game was entered with decides. A map test leads
        // back to the editor, and NONE to the menu.
        flow.switcher.ReturnToEntryScene();
        flow.RunUntilDone();
        EXPECT_EQ(flow.state.scene, scene);
    }
}

TEST(RoomDisconnectWatcher, TakesGuestsAloneBackToTheLobby) {
    Flow flow;
    LogCapture log;
    for (auto [isGuest, scene] : {std::pair(false, SceneId::LAN_GAME_ROOM), std::pair(true, SceneId::LAN_GAME_LOBBY)}) {
        Net::Get().StartHost();
        flow.switcher.GoToLanRoom({});
        flow.RunUntilDone();
        // Both rounds enter the room as host, and this one turns into a guest afterwards. No host
        // has to answer, as the disconnect is called by hand below.
        if (isGuest) Net::Get().StartClient("127.0.0.1", 1);
        // Made after the switch, because a manager from before it would be disposed of along with
        // the old scene.
        GameFacade::Create<RoomDisconnectWatcher>();
        Net::Get().onDisconnected();
        flow.RunUntilDone();
        EXPECT_EQ(flow.state.scene, scene);
    }
}

}  // namespace
}  // namespace fg
